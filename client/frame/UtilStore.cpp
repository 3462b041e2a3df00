#include "client/frame/UtilStore.h"

#include "client/frame/UtilDevice.h"
#include "engine/core/Log.h"

namespace k7n::Util {

namespace {

engine::Store& Preferences()
{
    return engine::Store::Get();
}

/// The staging server has players of its own. What is kept of one server's player is nothing to the other.
std::string KeyOf(std::string_view key)
{
    return (Urls().NeedS3SecurityHeader ? "staging/" : "") + std::string(key);
}

/// One of the installation's ids: read from the store when it is first asked for.
struct Identity
{
    std::string_view key;
    std::string value;
    std::string source;               ///< The key from which it was read, and
    engine::Ref<engine::Store> store; ///< the store.

    const std::string& Get()
    {
        if (value.empty() || !store || source != KeyOf(key))
            Set(Preferences().GetText(KeyOf(key)));
        return value;
    }
    void Set(std::string_view text)
    {
        value = text;
        source = KeyOf(key);
        store = &Preferences();
    }
};

Identity uid{"uid", {}, {}, {}};
Identity did{"did", {}, {}, {}};

} // namespace

int LoadInt(std::string_view key, int defaultValue)
{
    return Preferences().GetInt(KeyOf(key), defaultValue);
}

float LoadFloat(std::string_view key, float defaultValue)
{
    return Preferences().GetFloat(KeyOf(key), defaultValue);
}

std::string LoadString(std::string_view key, std::string_view defaultValue)
{
    return Preferences().GetText(KeyOf(key), defaultValue);
}

bool LoadBool(std::string_view key, bool defaultValue)
{
    return Preferences().GetInt(KeyOf(key), defaultValue ? 1 : 0) == 1;
}

void SaveInt(std::string_view key, int value)
{
    Preferences().SetInt(KeyOf(key), value);
}

void SaveFloat(std::string_view key, float value)
{
    Preferences().SetFloat(KeyOf(key), value);
}

void SaveString(std::string_view key, std::string_view value)
{
    Preferences().SetText(KeyOf(key), value);
}

void SaveBool(std::string_view key, bool value)
{
    Preferences().SetInt(KeyOf(key), value ? 1 : 0);
}

bool CheckPP(std::string_view key)
{
    return Preferences().Has(KeyOf(key));
}

void Delete(std::string_view key)
{
    Preferences().Delete(KeyOf(key));
    // Who deletes an id wants it gone, not remembered.
    for (Identity* identity : {&uid, &did}) {
        if (identity->key == key)
            identity->value.clear();
    }
}

void Save()
{
    try {
        MustSave();
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the settings can't be written at present: ") + e.what());
    }
}

void MustSave()
{
    Preferences().Flush();
}

const std::string& Uid()
{
    return uid.Get();
}

void SetUid(std::string_view value)
{
    uid.Set(value);
    if (!value.empty())
        Preferences().SetText(KeyOf(uid.key), value);
}

const std::string& Did()
{
    return did.Get();
}

void SetDid(std::string_view value)
{
    did.Set(value);
    Preferences().SetText(KeyOf(did.key), value);
}

int FileVer()
{
    return LoadInt("fileVer", -1);
}

void SetFileVer(int value)
{
    SaveInt("fileVer", value);
}

} // namespace k7n::Util
