#pragma once

#include "engine/codec/Values.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"

#include <string>
#include <string_view>

/// The player's settings and small state on this device. Lists, dictionaries and records are stored in the
/// project's own codec, as text; a damaged entry is logged, dropped and read as if it had never been there.
namespace k7n::Util {

int LoadInt(std::string_view key, int defaultValue = 0);
float LoadFloat(std::string_view key, float defaultValue = 0);
std::string LoadString(std::string_view key, std::string_view defaultValue = {});
/// Only a stored 1 is true.
bool LoadBool(std::string_view key, bool defaultValue = false);
void SaveInt(std::string_view key, int value);
void SaveFloat(std::string_view key, float value);
void SaveString(std::string_view key, std::string_view value);
void SaveBool(std::string_view key, bool value);
bool CheckPP(std::string_view key);
void Delete(std::string_view key);
/// Brings to disk what was saved before; for everything that must survive a kill. While the disk is full, it
/// stays in memory until the next time.
void Save();
/// The same for what nobody could replace, such as the player's id: throws when it can't be written.
void MustSave();

/// Who this installation is to the game server. Neither value is ever logged.
const std::string& Uid();
void SetUid(std::string_view value);
const std::string& Did();
void SetDid(std::string_view value);
/// The version of the file catalogue that is applied; -1 before the first.
int FileVer();
void SetFileVer(int value);

template <class T>
std::string Serialize(const T& value)
{
    using engine::codec::Write;
    engine::codec::Writer writer;
    Write(writer, value);
    return engine::ToBase64(writer.View());
}

/// Throws when the text is not the form of a `T`.
template <class T>
T Deserialize(std::string_view text)
{
    using engine::codec::Read;
    const engine::Bytes bytes = engine::FromBase64(text);
    engine::codec::Reader reader(bytes);
    T value{};
    Read(reader, value);
    return value;
}

template <class T>
T GetObject(std::string_view key)
{
    if (!CheckPP(key))
        return {};
    try {
        return Deserialize<T>(LoadString(key));
    } catch (const std::exception& e) {
        engine::LogWarning("the stored \"" + std::string(key) +
                           "\" is damaged and starts afresh: " + e.what());
        Delete(key);
        return {};
    }
}
template <class T>
void SetObject(std::string_view key, const T& value)
{
    SaveString(key, Serialize(value));
}

template <class T>
engine::List<T> LoadList(std::string_view key)
{
    return GetObject<engine::List<T>>(key);
}
template <class T>
void SaveList(std::string_view key, const engine::List<T>& value)
{
    SetObject(key, value);
}

template <class K, class V>
engine::Dictionary<K, V> LoadDict(std::string_view key)
{
    return GetObject<engine::Dictionary<K, V>>(key);
}
template <class K, class V>
void SaveDict(std::string_view key, const engine::Dictionary<K, V>& value)
{
    SetObject(key, value);
}
template <class K, class V>
V LoadDictValue(std::string_view key, const K& dictKey, V defaultValue)
{
    const auto dictionary = LoadDict<K, V>(key);
    const V* found = dictionary.Find(dictKey);
    return found ? *found : defaultValue;
}
template <class K, class V>
void SaveDictValue(std::string_view key, const K& dictKey, const V& value)
{
    auto dictionary = LoadDict<K, V>(key);
    dictionary[dictKey] = value;
    SaveDict(key, dictionary);
}

} // namespace k7n::Util
