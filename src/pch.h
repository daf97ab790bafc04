// Compiled once for every folder: what nearly every file includes.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/patch.h"
