#pragma once

#include "engine/core/Object.h"
#include "engine/io/Bundle.h"
#include "engine/io/Files.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

/// What the resource manager gives besides pictures and other objects that bundles hold.
namespace k7n {

/// A file's bytes, shared instead of copied. None when the file could not be had.
using FileBytes = std::shared_ptr<const engine::Bytes>;

/// A bundle as it is, for those who make one thing of several of its files.
class AssetBundle final : public engine::Object
{
public:
    explicit AssetBundle(engine::Bundle bundle) : bundle(std::move(bundle)) {}
    const engine::Bundle bundle;
};

/// A text or any other file without a reader of its own.
class TextAsset final : public engine::Object
{
public:
    explicit TextAsset(engine::Bytes bytes) : bytes(std::move(bytes)) {}
    const engine::Bytes bytes;
    std::string_view Text() const { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }
};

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
