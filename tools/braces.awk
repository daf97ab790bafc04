# Splits C++ code for another awk program, which defines three functions: open() is called at each {, close_() at each }
# and statement() at each ;. The variable head holds the code since the previous call, and depth the number of open
# braces. kind[0] and scope[0] are reset for each file.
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
