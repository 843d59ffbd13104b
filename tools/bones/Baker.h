#pragma once

#include "tarnBones/AnimationTables.h"

#include <nlohmann/json_fwd.hpp>

namespace korvale::bones {

// Computes all frames of a skeletal animation; runner.json is an example of a description. Throws std::runtime_error or
// nlohmann's exceptions if the description is invalid.
tarn::AnimationTables bake(const nlohmann::json& figure);

}  // namespace korvale::bones
