# Turns a play for keyboard and mouse into one for a pad.
/^press `$/b
/^press Return$/b
1i pad Xbox
s/^press F$/press South/
s/^press Space$/press Start/
s/^press Escape$/press East/
s/^press LeftShift$/press LeftShoulder/
s/^press LeftAlt$/press RightShoulder/
s/^press R$/press North/
s/^press W$/press PadUp/
s/^press S$/press PadDown/
s/^press A$/press PadLeft/
s/^press D$/press PadRight/
s/^\(down\|up\) MouseRight$/\1 East/
s/^click btnNew$/press South/
s/^click card.Battle$/press North/
s/^click 开始.*/press West/
s/^press MouseRight$/press West/
s/^hold W \(.*\)/push LeftY 1\nwait \1\npush LeftY 0\nwait 1/
s/^hold S \(.*\)/push LeftY -1\nwait \1\npush LeftY 0\nwait 1/
s/^hold A \(.*\)/push LeftX -1\nwait \1\npush LeftX 0\nwait 1/
s/^hold D \(.*\)/push LeftX 1\nwait \1\npush LeftX 0\nwait 1/
s/^down W$/push LeftY 1/
s/^down S$/push LeftY -1/
s/^down A$/push LeftX -1/
s/^down D$/push LeftX 1/
s/^up [WS]$/push LeftY 0/
s/^up [AD]$/push LeftX 0/
