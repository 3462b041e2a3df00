/*
 * Loads assets out of bundle files and keeps them by name. A request is answered from what is
 * loaded or from local folders; failing that, it joins a load of the file, which tries the cache
 * and then a download. Open decodes the file in the background, makes the objects on the main
 * thread in small portions and enters them in assetDict, where the request then finds its own by
 * name and type. Large icons are also counted in icons, so that the one unused for longest can be
 * dropped.
 */
#include "client/assets/Loaders.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/PreparedTexture.h"

#include <algorithm>
#include <chrono>

namespace k7n {

using engine::Object;
using engine::Sprite;
using engine::Texture;

namespace {

/// What the main thread may spend on new objects in one frame, most of all on bringing pictures to the
/// graphics side. Many pictures at once come over several frames, and none of these is late.
class FrameBudget
{
public:
    // Waits while this frame's time is used up. It is a loop because several openings may wait
    // together, and another one can use up the new frame's time first.
    Task<> Turn()
    {
        // Nobody sees the frames of a stepped loop, and they must not depend on the speed of the machine.
        while (!engine::Loop::Get().IsStepped() && frame == engine::Loop::Get().FrameCount() && spent > Limit)
            co_await engine::NextFrame();
    }
    template <class F>
    void Spend(F&& work)
    {
        // The first work in a new frame starts the count again from zero.
        if (const auto now = engine::Loop::Get().FrameCount(); now != frame) {
            frame = now;
            spent = {};
        }
        const auto start = Clock::now();
        work();
        spent += Clock::now() - start;
    }

private:
    using Clock = std::chrono::steady_clock;
    // Work is never cut short. With 2 ms spent, a piece of 5 ms still runs, and the next one waits
    // for another frame.
    static constexpr Clock::duration Limit = std::chrono::milliseconds(3);
    std::uint64_t frame = 0;
    Clock::duration spent{};
};
// One budget for all openings, so that together they keep to the limit.
FrameBudget budget;

/// Icons as large as those of cards, of which a player may have thousands, take a texture each. Smaller
/// pictures share theirs.
constexpr int LargestToShare = 256;
constexpr int LargestIcon = 400;

/// "card_0001@2x" is stored twice as fine as it is shown.
AssetLoader::Finish ReadPicture(const std::string& name, std::span<const std::uint8_t> data)
{
    const bool isFine = name.ends_with("@2x");
    // Decoding is done at once, on the background thread that reads the bundle. Only the returned
    // function needs the main thread.
    engine::Bitmap bitmap = engine::Bitmap::Decode(data);
    const bool canShare = std::max(bitmap.width, bitmap.height) <= LargestToShare;
    const auto picture = std::make_shared<const engine::PreparedTexture>(std::move(bitmap), canShare);
    return [picture, isFine, name = isFine ? name.substr(0, name.size() - 3) : name] {
        auto sprite = Sprite::Make(picture->Make(), name);
        // A fine picture 800 pixels wide is shown 400 units wide, the same as a plain one of 400
        // pixels.
        sprite->pixelsPerUnit = isFine ? 2 : 1;
        return Own<Object>(sprite);
    };
}

AssetLoader::Finish ReadText(const std::string& /*name*/, std::span<const std::uint8_t> data)
{
    // Copied because the bundle is gone when the object is finished. The bytes are moved out then,
    // so the returned function is good for one call.
    const auto bytes = std::make_shared<engine::Bytes>(data.begin(), data.end());
    return [bytes] { return Own<Object>(engine::New<TextAsset>(std::move(*bytes))); };
}

std::map<std::string, AssetLoader::Reader, std::less<>>& Readers()
{
    static std::map<std::string, AssetLoader::Reader, std::less<>> readers{{"png", ReadPicture},
                                                                           {"jpg", ReadPicture}};
    return readers;
}

/// An asset that waits for its turn on the main thread.
struct ReadAsset
{
    std::string name;
    AssetLoader::Finish finish;
};

std::string NameOf(const engine::BundleFile& file)
{
    const std::string stem(file.Stem());
    return stem.ends_with("@2x") ? stem.substr(0, stem.size() - 3) : stem;
}

// True for a longer side from above 256 up to 400: 256 is no, 300 is yes, 401 is no. What isn't a
// sprite counts as 0 and so is no icon.
bool IsLargeIcon(const Object& object)
{
    const auto* sprite = dynamic_cast<const Sprite*>(&object);
    const float side = sprite ? std::max(sprite->pixels.width, sprite->pixels.height) : 0;
    return side > LargestToShare && side <= LargestIcon;
}

std::vector<ReadAsset> ReadAssets(const engine::Bundle& bundle)
{
    std::vector<ReadAsset> assets;
    for (const engine::BundleFile& file : bundle.Files()) {
        // A file whose extension has no reader becomes a TextAsset with its bytes as they are.
        const auto reader = Readers().find(file.Extension());
        const auto& read = reader == Readers().end() ? ReadText : reader->second;
        // The entry gets the name without "@2x", so callers ask for the same name at either
        // fineness. The reader gets the full stem, as it needs the mark.
        assets.push_back({NameOf(file), read(std::string(file.Stem()), file.data)});
    }
    return assets;
}

} // namespace

AssetLoader::AssetLoader() : ResourceLoader({typeid(AssetBundle)}) {}

// Replaces an earlier reader of the same kind. The table is read in the background, so readers
// belong in it before loading starts.
void AssetLoader::AddReader(std::string kind, Reader reader)
{
    Readers()[std::move(kind)] = std::move(reader);
}

Own<Object> AssetLoader::Find(const ResourceType& type, std::string_view name)
{
    const auto [first, last] = assetDict.equal_range(name);
    // Asking for an icon gives it the highest number so far, which makes it the last to be
    // dropped.
    if (const auto icon = first == last ? icons.end() : icons.find(first->second.bundle); icon != icons.end())
        icon->second = ++wishes;
    for (auto i = first; i != last; ++i) {
        const Own<Object>& object = i->second.obj;
        if (type.isOne(*object))
            return object;
        // A sprite also answers a request for a texture, with the one it is drawn from.
        if (const auto* sprite = dynamic_cast<const Sprite*>(object.Get()); sprite && type.Is<Texture>())
            return Own<Object>(sprite->texture);
    }
    return {};
}

Task<Own<Object>> AssetLoader::LoadAsync(ResourceType type, std::string filename, bool isPermanent, bool save,
                                         CancellationToken cancellationToken)
{
    if (auto loaded = LoadDirect(type, filename))
        co_return loaded;
    const bool isWhole = type.Is<AssetBundle>();
    const auto fill = [&](CancellationToken shared) {
        // Fill takes its parameters by value, so a load that several callers share doesn't lean on
        // the variables of the first.
        return Fill(filename, isWhole, isPermanent, save, std::move(shared));
    };
    // A whole bundle and its single assets are two different loads of one file. The slash keeps
    // their keys apart: "card" and "card/".
    co_await loads.Join(filename + (isWhole ? "/" : ""), fill, std::move(cancellationToken));
    // Empty if the file has no object of the wanted type, even when it was opened well.
    co_return Find(type, filename);
}

Task<bool> AssetLoader::Fill(std::string filename, bool isWhole, bool isPermanent, bool save,
                             CancellationToken cancellationToken)
{
    // Open answers false for a file that isn't cached, can't be read or holds nothing, and each of
    // these leads on to the download.
    if (co_await Open(filename, co_await LoadFromCache(filename), isWhole, isPermanent))
        co_return true;
    const FileBytes bytes = co_await Download(filename, save, false, cancellationToken);
    cancellationToken.ThrowIfCancellationRequested();
    co_return co_await Open(filename, bytes, isWhole, isPermanent);
}

Task<bool> AssetLoader::Open(std::string filename, FileBytes bytes, bool isWhole, bool isPermanent)
{
    if (!bytes)
        co_return false;
    // Held until the method ends, so it spans the reading as well as the making of the objects.
    const auto place = co_await openings.Enter();
    // The background work holds shared pointers of its own, so what it writes to stays alive even
    // if this coroutine ends first.
    const auto assets = std::make_shared<std::vector<ReadAsset>>();
    Own<AssetBundle> whole;
    try {
        const auto bundle = std::make_shared<std::optional<engine::Bundle>>();
        co_await engine::InBackground([=] {
            bundle->emplace(*bytes);
            if (!isWhole)
                *assets = ReadAssets(**bundle);
        });
        if (isWhole)
            whole = engine::New<AssetBundle>(std::move(**bundle));
    } catch (const engine::OperationCanceled&) {
        // A cancelled load is no broken file: answering false here would make Fill download it.
        throw;
    } catch (const std::exception& e) {
        engine::LogWarning("the bundle " + filename + " can't be read: " + e.what());
        co_return false;
    }

    // Old entries go only now, when the new file has been read, so an unreadable one leaves them
    // in place.
    UnloadResource(filename);
    std::vector<Own<Object>> objects;
    for (const ReadAsset& asset : *assets) {
        co_await budget.Turn();
        budget.Spend([&] {
            objects.push_back(asset.finish());
            // The newest of a name comes first.
            assetDict.emplace_hint(assetDict.lower_bound(asset.name), asset.name,
                                   AssetResource{objects.back(), isPermanent, filename});
        });
    }
    // Here assets is empty, and the bundle is the only object, found under the file's name.
    if (whole)
        objects.push_back(whole);
    // A file also answers to its own name, with its first object of the wanted type.
    for (const Own<Object>& object : objects)
        assetDict.emplace(filename, AssetResource{object, isPermanent, filename});
    // Only a file with a single large icon is counted, because dropping the icon drops its whole
    // file.
    if (!isPermanent && objects.size() == 1 && IsLargeIcon(*objects.front()))
        NoteIcon(filename);
    co_return !objects.empty();
}

void AssetLoader::NoteIcon(const std::string& filename)
{
    constexpr std::size_t most = 192;
    // Numbered before the oldest is looked for, so the newcomer isn't the one to go. The 193rd
    // icon drives out the one with the lowest number.
    icons[filename] = ++wishes;
    if (icons.size() <= most)
        return;
    // A copy of the name, since UnloadResource erases the entry it comes from.
    const std::string oldest =
        std::ranges::min_element(icons, {}, [](const auto& icon) { return icon.second; })->first;
    UnloadResource(oldest);
}

Own<Object> AssetLoader::LoadDirect(ResourceType type, std::string_view filename)
{
    if (auto loaded = Find(type, filename))
        return loaded;
    // What is loaded goes before local pictures, and the first folder that has the picture wins.
    for (const std::string& folder : localFolders) {
        if (auto local = LoadBuiltIn(type, folder + std::string(filename)))
            return local;
    }
    return {};
}

Own<Object> AssetLoader::LoadLocalResource(ResourceType type, std::string_view filename)
{
    return LoadBuiltIn(type, "Other/" + std::string(filename));
}

Own<Object> AssetLoader::LoadBuiltIn(const ResourceType& type, const std::string& path)
{
    // Only pictures are looked for here; other types get an empty answer.
    const auto sprite = type.Is<Sprite>() || type.Is<Texture>() ? Sprite::TryLoad(path) : nullptr;
    return sprite && type.Is<Texture>() ? Own<Object>(sprite->texture) : Own<Object>(sprite);
}

void AssetLoader::UnloadResource(std::string_view filename)
{
    if (const auto icon = icons.find(filename); icon != icons.end())
        icons.erase(icon);
    // An asset's name removes the entries of that name, a file's name removes everything that came
    // out of the file.
    std::erase_if(assetDict, [filename](const auto& entry) {
        return entry.first == filename || entry.second.bundle == filename;
    });
}

void AssetLoader::UnloadSceneResources(std::string_view /*scene*/)
{
    std::erase_if(assetDict, [](const auto& entry) { return !entry.second.isPermanent; });
    // Can be emptied as a whole, because permanent assets are never counted as icons.
    icons.clear();
    LoadPermanentLocalResources();
}

void AssetLoader::LoadPermanentLocalResources()
{
    // The assignment also drops the folders of earlier scenes, so a scene's own folder has to be
    // added after this.
    localFolders = {"Permanent/"};
}

void AssetLoader::LoadSceneLocalResources(std::string_view sceneName)
{
    // A scene named "Shop" adds "Temporary/Shop/".
    localFolders.insert("Temporary/" + std::string(sceneName) + "/");
}

} // namespace k7n
