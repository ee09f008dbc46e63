#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string_view>
#include <utility>

namespace engine
{

// The members of an enumeration by the names that stand in the code, for tables, templates and saves that name them. Its
// values count up from 0 without a gap; of one with gaps, each block has a first value.
//
//   EnumNames::Of(QuestType::defeat)      "defeat"
//   EnumNames::OfBlocks<0, 1000>(value)   its name, whichever block it stands in
//   EnumNames::Find<QuestType>("defeat")  QuestType::defeat; none for any other text
class EnumNames
{
public:
    template <class E>
    static constexpr std::string_view Of(E value)
    {
        const auto place = static_cast<size_t>(value);
        return place < All<E>.size() ? All<E>[place] : std::string_view();
    }

    // The name in whichever block of values it stands; each is given by its first.
    template <auto... Firsts, class E>
    static constexpr std::string_view OfBlocks(E value)
    {
        std::string_view name;
        const auto look = [&]<auto First>(std::integral_constant<decltype(First), First>) {
            const auto place = static_cast<size_t>(value) - static_cast<size_t>(First);
            if (place < All<E, static_cast<size_t>(First)>.size())
                name = All<E, static_cast<size_t>(First)>[place];
        };
        (look(std::integral_constant<decltype(Firsts), Firsts>()), ...);
        return name;
    }

    template <class E>
    static constexpr std::optional<E> Find(std::string_view name)
    {
        for (size_t i = 0; i < All<E>.size(); ++i)
            if (All<E>[i] == name)
                return static_cast<E>(i);
        return {};
    }

    // "Defeat" and "DEFEAT" are the same then.
    template <class E, size_t First = 0>
    static constexpr std::optional<E> FindAnyCase(std::string_view name)
    {
        const auto small = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter; };
        const auto& all = All<E, First>;
        for (size_t i = 0; i < all.size(); ++i)
            if (std::ranges::equal(all[i], name, {}, small, small))
                return static_cast<E>(First + i);
        return {};
    }

    // All of them, in order.
    template <class E, size_t First = 0>
    static constexpr const auto& Names()
    {
        return All<E, First>;
    }

    template <class E, size_t First = 0>
    static constexpr size_t Count()
    {
        return All<E, First>.size();
    }

private:
    // The compiler writes "… [with auto Value = Corvane::QuestType::defeat; …]", and "(Corvane::QuestType)99" for a value
    // that has no name.
    template <auto Value>
    static constexpr std::string_view NameOf()
    {
        constexpr std::string_view Mark = "Value = ";
        std::string_view text = __PRETTY_FUNCTION__;
        text.remove_prefix(text.find(Mark) + Mark.size());
        text = text.substr(0, text.find_first_of(";]"));
        return text.front() == '(' ? std::string_view() : text.substr(text.rfind(':') + 1);
    }

    template <class E, size_t I>
    static constexpr size_t EndFrom()
    {
        if constexpr (NameOf<static_cast<E>(I)>().empty())
            return I;
        else
            return EndFrom<E, I + 1>();
    }

    template <class E, size_t First = 0>
    static constexpr auto All = []<size_t... I>(std::index_sequence<I...>) {
        return std::array<std::string_view, sizeof...(I)>{NameOf<static_cast<E>(First + I)>()...};
    }(std::make_index_sequence<EndFrom<E, First>() - First>());
};

} // namespace engine
