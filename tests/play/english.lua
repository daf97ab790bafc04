-- Plays in English, and without the outlines of attacks. English lines are longer than those that plays wait for, so
-- ten letters come in a frame.
local begin, show
begin = patch("QV.LocalizationService", "OnCreate", function(self)
  begin(self)
  QV.LocalizationService.language = QV.ELauguage["英语"]
end)
show = patch("QV.PortraitBox", "Show", function(self, text, delay)
  self.wordInterval = 1 / 600
  show(self, text, delay)
end)
for _, draw in ipairs{"DrawLine", "DrawBox", "DrawCircle"} do patch("QV.RayCastDrawer", draw, function(...) end) end
