#pragma once

#include "tarnBones/AnimationTables.h"

#include <nlohmann/json_fwd.hpp>

namespace korvale::bones {

// Works out every frame of a figure whose bones hang on each other; runner.json shows how one is written. Throws
// std::runtime_error or nlohmann's exceptions for a description that isn't one.
tarn::AnimationTables bake(const nlohmann::json& figure);

}  // namespace korvale::bones
