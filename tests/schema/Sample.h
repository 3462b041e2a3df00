/*
 * Fills records with made-up values by walking their fields recursively. The overloads of Fill
 * call one another for nested records, lists, pairs and dictionaries, down to single values. The
 * generator and the list depth are shared by all these calls, so the order of the calls decides
 * the values.
 */
#pragma once

#include "schema/runtime/Fields.h"

#include <random>
#include <type_traits>

/// Fills any record with values of the sizes that real data have.
class Sample
{
public:
    /// How many elements the outermost lists get; inner ones have a few.
    explicit Sample(int listSize) : listSize(listSize) {}

    // Takes whatever has no overload of its own. Floats are eighths from 0 to 124.875, which
    // binary floating point holds exactly.
    template <class T>
    void Fill(T& value)
    {
        if constexpr (k7n::HasFields<T>)
            k7n::Fields<T>::ForEach(value, [&](std::string_view, auto& field) { Fill(field); });
        else if constexpr (std::is_enum_v<T>)
            value = static_cast<T>(Number<std::underlying_type_t<T>>());
        else if constexpr (std::is_same_v<T, bool>)
            value = Below(2);
        else if constexpr (std::is_floating_point_v<T>)
            value = static_cast<T>(Below(1000)) / 8;
        else
            value = Number<T>();
    }
    void Fill(engine::DateTime& value)
    {
        // Whole seconds, from November 2023 to a little over three years later.
        value = engine::DateTime::FromUnixSeconds(1'700'000'000 + Below(100'000'000));
    }
    void Fill(engine::Text& value)
    {
        static const char* const texts[] = {
            "",
            "card_icon_1024",
            "bgm_stage_03",
            "朝のひかり",
            "いつもの帰り道で、君が笑った。",
            "イベント期間中にミッションを達成すると、限定の報酬がもらえます。\nぜひ挑戦してください。",
        };
        value = texts[Below(std::size(texts))];
    }
    template <class T>
    void Fill(engine::Shared<T>& value)
    {
        value = engine::Shared<T>(T{});
        Fill(*value);
    }
    template <class T>
    void Fill(engine::List<T>& value)
    {
        // Only a list with no other list around it gets listSize elements; one inside it gets 0 to
        // 3.
        const int size = depth++ == 0 ? listSize : static_cast<int>(Below(4));
        value.clear();
        for (int i = 0; i < size; ++i)
            Fill(value.emplace_back());
        // Must balance the increment above, or the next outermost list would be taken for an inner
        // one.
        --depth;
    }
    template <class A, class B>
    void Fill(std::pair<A, B>& value)
    {
        Fill(value.first);
        Fill(value.second);
    }
    template <class T>
    void Fill(std::optional<T>& value)
    {
        Fill(value.emplace());
    }
    template <class K, class V>
    void Fill(engine::Dictionary<K, V>& value)
    {
        value.clear();
        // The keys are 0, 1 and 2, so there are no duplicates and the size is three.
        for (int i = 0; i < 3; ++i)
            if constexpr (std::is_same_v<K, engine::Text>)
                Fill(value[std::to_string(i)]);
            else
                Fill(value[static_cast<K>(i)]);
    }

private:
    std::uint32_t Below(std::size_t limit) { return static_cast<std::uint32_t>(random() % limit); }
    /// Flags and small counts, ids in the thousands, and now and then a large number.
    template <class T>
    T Number()
    {
        // A limit is drawn first and then a number below it, so small values are frequent. A
        // narrower T keeps just the low bits.
        static constexpr std::uint32_t limits[] = {5, 100, 5'000, 30'000, 2'000'000};
        return static_cast<T>(Below(limits[Below(std::size(limits))]));
    }

    // The fixed seed makes the same calls give the same data in every run.
    std::mt19937 random{12'345};
    int listSize;
    int depth = 0;
};
