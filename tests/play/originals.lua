-- Replaces every operation of the game by a call of its original: a play must go on as if nothing had happened.
for _, name in ipairs(engine.Operations()) do
  local class, operation = name:match("^(.*)%.(.-)$")
  local original
  original = patch(class, operation, function(...)
    if original then return original(...) end  -- constructors have run already
  end)
end
