#pragma once

#include <cstdint>

namespace k7n {

/// The common sounds of buttons and windows.
enum class CommonSE : std::int32_t
{
    None,
    Decision,
    BigDecision,
    Select,
    Adjust,
    Open,
    Close,
    Achieve,
    Forbidden,
    TitleTap,
    SlideOpen,
    SlideNext,
    Answer
};

/// Where sounds are heard: each has volumes of its own.
enum class VolumeType : std::int32_t
{
    System,
    Puzzle,
    Story
};

} // namespace k7n
