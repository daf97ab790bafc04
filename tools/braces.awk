# Reads C++ and calls open() at {, close_() at } and statement() at ;, with the text since the last of them in head.
# depth counts the braces; what stands at depth 0 is reset for every file.
FNR == 1 { depth = 0; head = ""; comment = directive = 0; kind[0] = "other"; scope[0] = "" }

/^ *#/ || directive { directive = /\\$/; next }

{
  line = $0
  gsub(/\\./, "", line)
  gsub(/"[^"]*"|\047[{};"]\047/, "0", line)
  if (comment) { if (!sub(/^.*\*\//, "", line)) next; comment = 0 }
  gsub(/\/\*[^*]*\*\//, "", line)
  sub(/\/\/.*/, "", line)
  if (sub(/\/\*.*/, "", line)) comment = 1
  while (match(line, /[{};]/)) {
    mark = substr(line, RSTART, 1)
    add(substr(line, 1, RSTART - 1))
    line = substr(line, RSTART + 1)
    if (mark == "{") open()
    else if (mark == "}") close_()
    else statement()
  }
  add(line)
}

function add(text) {
  if (text ~ /[^ ]/) head = head " " text
}
