-- Logs twice a second what has changed on the screens, in the room and in what a saved game would hold. For
-- tests/play/compare.
local known, frame = {}, 0

local function note(name, value)
  if type(value) == "userdata" then
    for member, part in pairs(value) do note(name .. "." .. tostring(member), part) end
    return
  end
  if math.type(value) == "float" then value = ("%.1f"):format(value) end
  if known[name] == value then return end
  known[name] = value
  print(name .. ": " .. tostring(value))
end

local function noteObject(object, path)
  local names, shown = {}, {}
  for _, child in ipairs(object:children()) do
    if child:active() then
      local name = child.name
      while shown[name] do name = name .. "'" end  -- several have the same name
      names[#names + 1] = name
      shown[name] = child
    end
  end
  note(path .. " shows", table.concat(names, ", "))
  local place, scale = object:localPosition(), object:localScale()
  note(path .. " is", ("at %.1f %.1f, turned %.0f, scaled %.1f %.1f"):format(
    place.x, place.y, object:angle(), scale.x, scale.y))
  note(path, object:Get("Renderer"))
  for _, name in ipairs(names) do noteObject(shown[name], path .. "/" .. name) end
end

local update
update = patch("QV.TimerService", "OnUpdate", function(self)
  update(self)
  frame = frame + 1
  if frame % 30 ~= 0 then return end
  print("second " .. frame / 60)
  local screens, maps = engine.Find("UI_Root"), QV.GameFacade.GetMapMgr()
  if screens then noteObject(screens, "screens") end
  if maps and maps.nowMapTrans then noteObject(maps.nowMapTrans, "room") end
  note("saved", QV.SceneProxy.CurrentSave())
end)
