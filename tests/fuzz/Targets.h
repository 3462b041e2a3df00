#pragma once

#include "engine/core/Values.h"

#include <span>
#include <string_view>
#include <vector>

/// A reader of outside data, to be fed with anything.
struct FuzzTarget
{
    std::string_view name;
    /// Must end, whatever the data: either read, or refused by an error that says so. Throws anything else
    /// for a fault, as when a document that was read doesn't survive being written and read again.
    void (*run)(std::span<const std::uint8_t> data);
    /// Sound data to start from.
    std::vector<engine::Bytes> (*seeds)();
    /// How often a test run tries it with spoiled data: as much as takes about a second.
    int rounds = 100'000;
};

std::span<const FuzzTarget> FuzzTargets();
