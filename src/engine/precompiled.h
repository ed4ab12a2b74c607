#pragma once
// What nearly every file needs, compiled once. Files still include what they use.
#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <chrono>
#include <cmath>
#include <coroutine>
#include <cstdint>
#include <cstring>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <unordered_map>
#include <utility>
#include <vector>

#include <glm/ext/quaternion_float.hpp>
#include <glm/glm.hpp>

// The core of the engine, which changes seldom: whoever changes one of these builds everything anew.
#include "engine/core/component.h"
#include "engine/core/json.h"
#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
