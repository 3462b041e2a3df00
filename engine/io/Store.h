#pragma once

#include "engine/core/Object.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// The player's settings and small state, by key. Changes are in memory at once and on disk with `Flush`
/// (which also runs at the end and when the app goes to the background). A kill in the middle of writing
/// loses at most what was not flushed. A damaged file is set aside, logged, and the store starts from what
/// can be read. Only the player can read it.
class Store : public Object
{
public:
    explicit Store(std::filesystem::path file);
    ~Store() override;
    static Store& Get();

    bool Has(std::string_view key) const;
    int GetInt(std::string_view key, int fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    void Delete(std::string_view key);
    void DeleteAll();
    void Flush();

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

} // namespace engine
