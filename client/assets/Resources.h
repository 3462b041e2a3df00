#pragma once

#include "engine/core/Object.h"
#include "engine/io/Files.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

/// What the resource manager gives for files that are no pictures, models or other objects of a bundle.
namespace k7n {

/// A file's bytes, shared instead of copied. None when the file could not be had.
using FileBytes = std::shared_ptr<const engine::Bytes>;

enum class LoadingPhase
{
    Loading = 0,
    Loaded = 1,
    Error = 2
};

class StageResource final : public engine::Object
{
public:
    FileBytes stageData;
    LoadingPhase loadingPhase = LoadingPhase::Loading;
};

class ScriptResource final : public engine::Object
{
public:
    FileBytes ScriptData;
    std::string FileName;
};

class TableResource final : public engine::Object
{
public:
    FileBytes tableData;
};

class ColorSetResource final : public engine::Object
{
public:
    FileBytes colorSetData;
};

/// Sounds and movies are played from their files, below `SoundLoader::SoundPath` and
/// `MovieLoader::CachePath`: loading one sees to it that the file is there and gives no object.
class SoundResource final : public engine::Object
{
public:
    FileBytes soundData;
};

class MovieResource final : public engine::Object
{
public:
    FileBytes MovieData;
    std::filesystem::path FilePath;
    bool IsLocalResource = false;
};

class JukeboxResource final : public engine::Object
{
public:
    FileBytes JukeboxData;
};

} // namespace k7n
