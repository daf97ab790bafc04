// Maps, sounds and tuning values.
#pragma once

#include "data/tables/row.h"

// By the map's number. 1 in showName: the name is shown on entering.
TABLE(MapTable, Text(mapName), UInt(showName), UInt(LanguageKey))

// A stop of an elevator.
TABLE(ElevatorTable, Text(name), UInt(mapId), Int(doorIndex), UInt(LanguageKey))

// A sound: its file is pathPrefix, name and fileType.
TABLE(AudioTable, UInt(audioType, type), Float(defaultVolume), Text(name), Text(pathPrefix), Text(fileType),
      Text(note))

// A tuning value; TableService returns them.
TABLE(ValueTable, Text(keyName), Text(value), Text(unit))
