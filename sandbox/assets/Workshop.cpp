#include "sandbox/assets/Workshop.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Hash.h"

#include <charconv>

namespace k7n {

engine::Bytes Workshop::Make(std::string_view source, const std::function<engine::Bytes()>& work) const
{
    if (folder.empty())
        return work();
    const std::filesystem::path file =
        folder /
        engine::ToHex(engine::Sha256({reinterpret_cast<const std::uint8_t*>(source.data()), source.size()}));
    if (std::filesystem::exists(file))
        return engine::ReadFile(file);
    const engine::Bytes made = work();
    try {
        engine::WriteFile(file, made);
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the sandbox has to make this again next time: ") + e.what());
    }
    return made;
}

std::uint32_t NumberIn(std::string_view name)
{
    std::uint32_t number = 0;
    const std::size_t digits = std::min(name.find_first_of("0123456789"), name.size());
    std::from_chars(name.data() + digits, name.data() + name.size(), number);
    return number;
}

} // namespace k7n
