/*
 * Keeps the players in memory and writes them as one packed file. One list of fields drives both
 * reading and writing, so the two can't drift apart. Save compares the plain bytes with those of
 * the last save and writes only on a difference; Restore decodes the same bytes to roll back. Both
 * rely on `saved` matching what was last loaded or stored.
 */
#include "sandbox/game/Player.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"

#include <algorithm>

namespace k7n::sandbox {

namespace fs = std::filesystem;
using engine::codec::Read;
using engine::codec::Write;

namespace {

// Must equal the number of visits below, since it is written as the length of the array.
constexpr std::uint32_t FieldCount = 17;

/// The order in the file: add at the end.
template <class P, class F>
void ForEachField(P& player, F visit)
{
    visit(player.userId);
    visit(player.deviceId);
    visit(player.formerDeviceIds);
    visit(player.transferPassword);
    visit(player.links);
    visit(player.hasInitialData);
    visit(player.tutorialProgress);
    visit(player.lastLoginTime);
    visit(player.follows);
    visit(player.followers);
    visit(player.playing);
    visit(player.counts);
    visit(player.state);
    visit(player.lastCallTime);
    visit(player.puzzlePlay);
    visit(player.spinPlay);
    visit(player.puzzlePlayTime);
}

} // namespace

void Write(Writer& writer, const Player& player)
{
    writer.Array(FieldCount);
    ForEachField(player, [&](const auto& field) { Write(writer, field); });
}

void Read(Reader& reader, Player& player)
{
    std::uint32_t left = reader.EnterArray();
    ForEachField(player, [&](auto& field) {
        // A file with fewer fields, say 14, fills the first 14; the last three keep their
        // defaults.
        if (left > 0) {
            Read(reader, field);
            --left;
        }
    });
    reader.Leave();
}

Players::Players(fs::path path) : file(std::move(path))
{
    if (file.empty() || !fs::exists(file))
        return;
    try {
        Take(engine::ReadFile(file));
        // Encoded anew, as the file's own bytes are packed and Save compares plain ones.
        saved = Plain().ToBytes();
    } catch (const engine::codec::Error& e) {
        const fs::path aside = file.string() + ".damaged";
        engine::LogWarning("the players are lost, their file is now " + aside.string() + ": " + e.what());
        fs::rename(file, aside);
        players.clear();
    }
}

Player& Players::Add()
{
    return *players.emplace_back(std::make_unique<Player>());
}

void Players::Remove(const Player& player)
{
    std::erase_if(players, [&](const auto& other) { return other.get() == &player; });
}

void Players::Take(std::span<const std::uint8_t> document)
{
    // Replaces each Player object, so references obtained before a Restore dangle.
    players.clear();
    for (Player& player : Decode<engine::List<Player>>(document))
        players.push_back(std::make_unique<Player>(std::move(player)));
}

Writer Players::Plain() const
{
    Writer writer;
    writer.Array(players.size());
    for (const auto& player : players)
        Write(writer, *player);
    return writer;
}

void Players::Save()
{
    const Writer plain = Plain();
    // Most calls only ask.
    if (std::ranges::equal(plain.View(), saved))
        return;
    if (!file.empty()) {
        Writer wrapped;
        Wrap(wrapped, plain.View(), Compression::Lz4Block);
        engine::WriteFile(file, wrapped.View(), engine::FileAccess::OwnerOnly);
    }
    // Comes after the write: if that throws, the next Save still sees a difference and tries
    // again.
    saved = plain.ToBytes();
}

void Players::Restore()
{
    if (saved.empty())
        players.clear();
    else
        Take(saved);
}

} // namespace k7n::sandbox
