#pragma once

#include "compiler/Job.h"

#include <array>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace content
{

// What content/ provides, by the names that the game and the tables use. It looks at the sources, so that the steps
// need not wait for each other; a step that asks here lists the folders under its `lookups`. Everything that
// content/to-come.txt announces counts as there.
class Inventory
{
public:
    explicit Inventory(const Job& job);

    bool HasPicture(const std::string& name) const { return Has(m_Pictures, name); } // "ui/coin"
    bool HasText(const std::string& key) const { return Has(m_Texts, key); }         // with an English text
    bool HasScreen(const std::string& name) const { return Has(m_Screens, name); }   // "LevelExitForm"
    bool HasEntity(const std::string& name) const { return Has(m_Entities, name); }  // "Effect/Coin"
    bool HasScene(const std::string& name) const { return Has(m_Scenes, name); }     // "Main"
    bool HasSound(const std::string& name) const { return Has(m_Sounds, name); }     // "SwingClub"
    bool HasUISound(const std::string& name) const { return Has(m_UISounds, name); } // "ButtonClick"
    bool HasFigure(const std::string& name) const { return Has(m_Figures, name); }   // "10101"
    bool HasMusic(const std::string& name) const { return Has(m_Music, name); }

    // Width and height in pixels of the reference screen, when there is such a drawing.
    std::optional<std::array<double, 2>> PictureSize(const std::string& name) const;

    struct Announced
    {
        std::string name; // may end with *
        int line;
        bool exists; // by now
    };
    std::vector<Announced> ToCome() const;

private:
    using Names = std::set<std::string>;

    bool Has(const Names& names, const std::string& name) const;

    std::filesystem::path m_Art;
    Names m_Pictures, m_Texts, m_Screens, m_Entities, m_Scenes, m_Figures, m_Sounds, m_UISounds, m_Music;
    std::vector<std::pair<std::string, int>> m_ToCome;
};

} // namespace content
