#include "client/frame/UtilStore.h"

namespace k7n::Util {

namespace {

engine::Store& Preferences()
{
    return engine::Store::Get();
}

/// One of the installation's ids: read from the store when it is first asked for.
struct Identity
{
    std::string_view key;
    std::string value;
    engine::Ref<engine::Store> store; ///< The one that it belongs to.

    const std::string& Get()
    {
        if (value.empty() || !store)
            Set(Preferences().GetText(key));
        return value;
    }
    void Set(std::string_view text)
    {
        value = text;
        store = &Preferences();
    }
};

Identity uid{"uid", {}, {}};
Identity did{"did", {}, {}};

} // namespace

int LoadInt(std::string_view key, int defaultValue)
{
    return Preferences().GetInt(key, defaultValue);
}

float LoadFloat(std::string_view key, float defaultValue)
{
    return Preferences().GetFloat(key, defaultValue);
}

std::string LoadString(std::string_view key, std::string_view defaultValue)
{
    return Preferences().GetText(key, defaultValue);
}

bool LoadBool(std::string_view key, bool defaultValue)
{
    return Preferences().GetInt(key, defaultValue ? 1 : 0) == 1;
}

void SaveInt(std::string_view key, int value)
{
    Preferences().SetInt(key, value);
}

void SaveFloat(std::string_view key, float value)
{
    Preferences().SetFloat(key, value);
}

void SaveString(std::string_view key, std::string_view value)
{
    Preferences().SetText(key, value);
}

void SaveBool(std::string_view key, bool value)
{
    Preferences().SetInt(key, value ? 1 : 0);
}

bool CheckPP(std::string_view key)
{
    return Preferences().Has(key);
}

void Delete(std::string_view key)
{
    Preferences().Delete(key);
    // Who deletes an id wants it gone, not remembered.
    for (Identity* identity : {&uid, &did}) {
        if (identity->key == key)
            identity->value.clear();
    }
}

void Save()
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
        Preferences().SetText(uid.key, value);
}

const std::string& Did()
{
    return did.Get();
}

void SetDid(std::string_view value)
{
    did.Set(value);
    Preferences().SetText(did.key, value);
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
