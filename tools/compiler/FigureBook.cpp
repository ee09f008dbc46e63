/*
 * Reads the SVG parts and the YAML about colours, skins, rigs, figures and scenes, checks them
 * against each other, and keeps the result as JSON rigs and dressed figures. FigureReader writes
 * straight into the private members of the book, and works in phases, because figures need the
 * rigs, and scenes need both. Mistakes are reported to the job with their file, after which
 * reading goes on with a default or without the entry. The filled book then tells on which texture
 * a figure's pictures lie, and draws a part in the colours of its wearer.
 */
#include "compiler/FigureBook.h"

#include "compiler/Age.h"
#include "compiler/FigureScene.h"
#include "compiler/Files.h"
#include "compiler/Yaml.h"
#include "engine/anim/SkeletonClip.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdlib>
#include <fmt/format.h>
#include <optional>
#include <pugixml.hpp>
#include <set>

namespace content
{

using Json = nlohmann::ordered_json;

namespace
{

// The position in this list is the number that ReadKeys writes behind time and value. A new ease
// belongs at the end: in the middle it would change what the later numbers mean to whoever reads
// the clips.
constexpr std::array<std::string_view, 5> Eases = {"smooth", "linear", "in", "out", "hold"};
// Used twice: as the endings that SplitClass knows, and as the order in which ReadColours takes
// the values of a colour. Reordering it would swap the shades of what is authored.
constexpr std::array<std::string_view, 3> Shades = {"light", "dark", "deep"};

// Scenes are shown one after the other, large, and seldom: they share a texture, unless one is `apart`.
const FigureTexture SceneTexture = {"scenes", 1.5, true, true};

// Houses, puffs and stars are drawn already: "art/field/effects/puff" is a part, too.
bool IsArt(std::string_view part)
{
    return part.starts_with("art/");
}

// "hair-light" is a shade of what is called hair; other classes are the drawing's own business.
bool SplitClass(std::string_view name, std::string& what, std::string& shade)
{
    // Splits at the last dash, so "long-hair-light" gives "long-hair" and "light". The whole
    // attribute counts as one name, and `what` and `shade` stay untouched when the answer is
    // false.
    const size_t dash = name.rfind('-');
    if (dash == name.npos || std::ranges::find(Shades, name.substr(dash + 1)) == Shades.end())
        return false;
    what = name.substr(0, dash);
    shade = name.substr(dash + 1);
    return true;
}

// Goes depth first, a node before its children. The visitor gets a handle and not a copy of the
// element, so what Draw sets on it lands in the document. A node without a class has an empty
// value, which SplitClass turns down.
template <class Visit>
void ForEachColoured(pugi::xml_node parent, const Visit& visit)
{
    std::string what, shade;
    for (pugi::xml_node node : parent.children()) {
        if (SplitClass(node.attribute("class").value(), what, shade))
            visit(node, what, shade);
        ForEachColoured(node, visit);
    }
}

// What stands in `changes` wins; maps are merged, everything else is replaced.
YAML::Node Merged(const YAML::Node& base, const YAML::Node& changes)
{
    // IsDefined comes first, because yaml-cpp throws when asked for the type of a missing key.
    // Unless both sides are maps, `changes` itself is returned, not a copy of it.
    if (!base.IsDefined() || !base.IsMap() || !changes.IsMap())
        return changes;
    // Built anew: YAML nodes are handles, and writing into `base` would alter what others start
    // from. {a: 1, b: {x: 1, y: 2}} changed by {b: {y: 3}} gives {a: 1, b: {x: 1, y: 3}}.
    YAML::Node result;
    for (const auto& entry : base)
        if (!changes[entry.first.Scalar()].IsDefined())
            result[entry.first.Scalar()] = entry.second;
    for (const auto& entry : changes)
        result[entry.first.Scalar()] = Merged(base[entry.first.Scalar()], entry.second);
    return result;
}

} // namespace

// Turns the authored files into a book, and complains about what does not fit together.
class FigureReader
{
public:
    FigureReader(Job& job, FigureBook& book) : m_Job(job), m_Book(book) {}

    // Parts, colours and skins are opened on the way through the sources, the rest is only sorted
    // by kind, so the order of the sources need not fit. After that the order is fixed: ReadFigure
    // looks up rigs and skins, and a scene looks up the figures that play in it.
    void Read()
    {
        const std::filesystem::path root = m_Job.Source("figures");
        std::vector<std::filesystem::path> rigs, figures, scenes;
        for (const std::filesystem::path& file : m_Job.Sources()) {
            // "parts/hat/mop.svg" becomes the part "hat/mop". A YAML file that fits none of the
            // places below is taken for one with figures.
            const std::filesystem::path place = file.lexically_relative(root);
            if (file.extension() == ".svg")
                ReadPart(file, place.lexically_relative("parts").replace_extension());
            else if (file.extension() != ".yaml")
                continue;
            else if (place.string().starts_with("colours."))
                ReadColours(file);
            else if (place == "skins.yaml")
                m_Skins = Open(file);
            else if (*place.begin() == "rigs")
                rigs.push_back(file);
            else if (*place.begin() == "scenes")
                scenes.push_back(file);
            else
                figures.push_back(file);
        }
        // Skins are checked after the loop, when the parts and colours they name have been read.
        // Open may have gone on to other files by then, so m_File is set back by hand for the
        // reports.
        m_File = root / "skins.yaml";
        for (const auto& skin : m_Skins) {
            CheckKeys(skin.second, {"colours", "parts"});
            CheckColours(skin.second["colours"]);
            for (const auto& part : skin.second["parts"])
                CheckPart(part.second);
        }
        for (const std::filesystem::path& file : rigs)
            ReadRig(file);
        // The entries of all files are collected before one is read, because `use` may point
        // further down or into another file. Of two with the same name the first stays.
        for (const std::filesystem::path& file : figures) {
            for (const auto& entry : Open(file)) {
                const std::string name = entry.first.Scalar();
                const auto [known, isNew] = m_Figures.try_emplace(name, Source{file, entry.second, Line(entry.first)});
                if (!isNew)
                    Error(entry.first, "'{}' stands in {}:{} as well", name, known->second.file.filename().string(),
                          known->second.line);
            }
        }
        // The map hands them over sorted by name; the scenes are appended behind them.
        for (const auto& [name, source] : m_Figures)
            if (!name.starts_with('_')) // only there for others to use
                if (std::optional<Figure> figure = ReadFigure(name, source))
                    m_Book.m_Figures.push_back(std::move(*figure));
        for (const std::filesystem::path& file : scenes)
            ReadScene(file);
    }

private:
    // An entry as it was written, and where. It is merged with its base only when ReadFigure gets
    // to it.
    struct Source
    {
        std::filesystem::path file;
        YAML::Node node;
        int line = 0;
    };
    struct Rig
    {
        // `bones` and `slots` keep the order and length of the arrays in the rig's JSON, because
        // the positions found by Place are written there as indexes.
        std::vector<std::string> bones, slots, clips;
        std::map<std::string, std::string> parts; // what everybody wears unless told otherwise
        YAML::Node poses;
        std::map<std::string, std::vector<std::string>> choices; // slot → the names of its pictures
        // Filled by ReadActor; ReadActs asks it for the rig and the `clips` of whoever moves.
        std::map<std::string, Figure> actors;
        Figure::Skin worn; // by the actors
    };

    // Also makes `file` the one that Error names. Whoever reads from another file in between has
    // to put m_File back, as ReadActor does.
    YAML::Node Open(const std::filesystem::path& file)
    {
        m_File = file;
        return ReadYaml(m_Job, file);
    }

    template <class... Args>
    void Error(const YAML::Node& at, fmt::format_string<Args...> text, Args&&... args)
    {
        m_Job.Error(m_File, Line(at), fmt::format(text, std::forward<Args>(args)...));
    }

    // Warns about misspelled keys, which would otherwise just do nothing.
    template <class Names = std::initializer_list<std::string_view>>
    void CheckKeys(const YAML::Node& node, const Names& known)
    {
        for (const auto& entry : node)
            if (std::ranges::find(known, entry.first.Scalar()) == std::end(known))
                Error(entry.first, "'{}' is none of {}", entry.first.Scalar(), fmt::join(known, ", "));
    }

    double Number(const YAML::Node& node)
    {
        // decode tells of a failure, where as<double>() would throw and end the reading at the
        // first bad number.
        double number = 0;
        if (!YAML::convert<double>::decode(node, number))
            Error(node, "this should be a number");
        return number;
    }

    size_t Place(const std::vector<std::string>& names, const YAML::Node& at, std::string_view kind)
    {
        const auto found = std::ranges::find(names, at.Scalar());
        if (found != names.end())
            return found - names.begin();
        // After the report the answer is the first position, so that callers can go on without a
        // branch of their own.
        Error(at, "there is no {} '{}'", kind, at.Scalar());
        return 0;
    }

    // --- drawings and colours ---------------------------------------------------------------------------------------

    void ReadPart(const std::filesystem::path& file, const std::string& name)
    {
        const std::string svg = ReadFile(file);
        pugi::xml_document document;
        // What does not parse is not stored, which is why Draw can load the text again without
        // asking for the result.
        if (!document.load_string(svg.c_str()))
            return m_Job.Error(file, 0, "this is no SVG");
        // m_Coloured is kept beside m_Parts, under the same name, so that Dress need not parse the
        // drawing for each wearer.
        ForEachColoured(document, [&](pugi::xml_node, const std::string& what, const std::string&) {
            m_Coloured[name].insert(what);
        });
        m_Book.m_Parts[name] = svg;
    }

    void ReadColours(const std::filesystem::path& file)
    {
        const YAML::Node colours = Open(file);
        m_KnowsAllColours = m_KnowsAllColours && colours.IsMap();
        for (const auto& entry : colours) {
            const std::string name = entry.first.Scalar();
            // A colour gets into the book with all its shades or not at all; Draw relies on that
            // when it looks them up with at().
            if (!entry.second.IsSequence() || entry.second.size() != Shades.size()) {
                Error(entry.first, "a colour has three shades: light, dark and deep");
                continue;
            }
            if (m_Book.m_Colours.contains(name))
                Error(entry.first, "there is another colour '{}'", name);
            for (size_t i = 0; i < Shades.size(); ++i)
                m_Book.m_Colours[name][std::string(Shades[i])] = entry.second[i].Scalar();
        }
    }

    // --- rigs -------------------------------------------------------------------------------------------------------

    void ReadRig(const std::filesystem::path& file)
    {
        const YAML::Node source = Open(file);
        CheckKeys(source, {"apart", "pixels", "bones", "slots", "poses", "clips"});
        const std::string name = file.stem();
        Rig& rig = m_Rigs[name];
        if (source["poses"])
            rig.poses = source["poses"];
        Json& json = m_Book.m_Rigs[name];
        FigureTexture& texture = m_Book.m_Textures[name];
        // `apart` names the texture after the rig and keeps the default for the pixels. `pixels`
        // is read afterwards, so that a rig can set both.
        if (source["apart"])
            texture = {name, texture.pixels, true, source["apart"].Scalar() == "while-shown"};
        if (source["pixels"])
            texture.pixels = Number(source["pixels"]);
        // Clips are checked against bones and slots, and poses against these and the clips, so the
        // three steps have to stay in this order.
        ReadBonesAndSlots(rig, json, source);

        for (const auto& entry : source["clips"]) {
            rig.clips.push_back(entry.first.Scalar());
            json["clips"][entry.first.Scalar()] = ReadClip(rig, entry.second);
        }
        for (const auto& pose : rig.poses) {
            CheckKeys(pose.second, {"bones", "clips", "parts"});
            CheckStance(rig, pose.second);
        }
    }

    void ReadBonesAndSlots(Rig& rig, Json& json, const YAML::Node& source)
    {
        for (const auto& entry : source["bones"]) {
            CheckKeys(entry.second, {"on", "x", "y", "turn", "wide", "tall", "sway"});
            Json bone = {{"name", entry.first.Scalar()}};
            for (const auto& value : entry.second) {
                // Only bones read so far can be found, and the bone itself is added after its
                // values. So it cannot sit on itself or on a later one, and "parent" is a position
                // in "bones".
                if (value.first.Scalar() == "on")
                    bone["parent"] = Place(rig.bones, value.second, "earlier bone");
                else
                    bone[value.first.Scalar()] = Number(value.second);
            }
            rig.bones.push_back(entry.first.Scalar());
            json["bones"].push_back(std::move(bone));
        }
        for (const auto& entry : source["slots"]) {
            CheckKeys(entry.second, {"on", "part", "hidden", "choice", "figure", "skin"});
            // Actors, choices and plain slots all need `on`, so it is checked before they part
            // ways.
            if (!entry.second["on"]) {
                Error(entry.first, "a slot sits on a bone");
                continue;
            }
            if (entry.second["figure"]) {
                ReadActor(rig, json, entry.first.Scalar(), entry.second);
                continue;
            }
            if (entry.second["choice"]) {
                ReadChoice(rig, json, entry.first.Scalar(), entry.second);
                continue;
            }
            rig.slots.push_back(entry.first.Scalar());
            if (entry.second["part"]) {
                CheckPart(entry.second["part"]);
                rig.parts[entry.first.Scalar()] = entry.second["part"].Scalar();
            }
            Json slot = {{"name", entry.first.Scalar()}, {"bone", Place(rig.bones, entry.second["on"], "bone")}};
            if (entry.second["hidden"])
                slot["hidden"] = entry.second["hidden"].as<bool>();
            json["slots"].push_back(std::move(slot));
        }
    }

    // A slot with several pictures, of which one can be seen at a time: the first, unless a movement shows another.
    void ReadChoice(Rig& rig, Json& json, const std::string& name, const YAML::Node& source)
    {
        const size_t bone = Place(rig.bones, source["on"], "bone");
        for (const auto& picture : source["choice"]) {
            CheckPart(picture.second);
            const std::string slot = name + "/" + picture.first.Scalar();
            // The first picture finds the list of names still empty and is not hidden, the later
            // ones are: "mouth" with shut and open gives "mouth/shut", seen, and "mouth/open",
            // hidden. The name must therefore be added after this line.
            json["slots"].push_back({{"name", slot}, {"bone", bone}, {"hidden", !rig.choices[name].empty()}});
            rig.slots.push_back(slot);
            rig.parts[slot] = picture.second.Scalar();
            rig.choices[name].push_back(picture.first.Scalar());
        }
    }

    // A whole figure that plays in a scene.
    void ReadActor(Rig& rig, Json& json, const std::string& name, const YAML::Node& source)
    {
        // ReadFigure turns m_File to the actor's file, so it is put back before this scene's own
        // mistakes are reported. Plain rigs are read while m_Figures is still empty, so actors are
        // found in scenes alone.
        const std::filesystem::path file = m_File;
        const auto found = m_Figures.find(source["figure"].Scalar());
        std::optional<Figure> actor;
        if (found != m_Figures.end())
            actor = ReadFigure(found->first, found->second);
        m_File = file;
        const std::string skin = source["skin"] ? source["skin"].Scalar() : "";
        if (!actor || !actor->skins.contains(skin))
            return Error(source["figure"], "there is no figure '{}' in the skin '{}'", source["figure"].Scalar(), skin);

        AddActor(json, name, Place(rig.bones, source["on"], "bone"), m_Book.m_Rigs.at(actor->rig), *actor);
        // The names of what AddActor has appended to the JSON are taken over, so that positions
        // match again. From here on, slots and clips of the scene can also name the bones of the
        // actor.
        for (size_t i = rig.bones.size(); i < json["bones"].size(); ++i)
            rig.bones.push_back(json["bones"][i]["name"]);
        for (size_t i = rig.slots.size(); i < json["slots"].size(); ++i)
            rig.slots.push_back(json["slots"][i]["name"]);
        // Kept under "actor/slot" until ReadScene dresses the scene's figure. The actor is moved
        // away only after this loop, which still reads its skins.
        for (const auto& [slot, picture] : actor->skins[skin])
            rig.worn[name + "/" + slot] = picture;
        rig.actors.emplace(name, std::move(*actor));
    }

    // A rig that only one figure wears, its own, and in which others play.
    void ReadScene(const std::filesystem::path& file)
    {
        ReadRig(file);
        const std::string name = file.stem();
        // Scenes without `apart` share one entry. Its own `apart` flag keeps Texture from
        // splitting it by age.
        if (FigureTexture& texture = m_Book.m_Textures[name]; !texture.apart)
            texture = SceneTexture;
        Figure figure{.name = name, .file = file, .rig = name};
        figure.skins[""] = Dress(name, {}, {}, {});
        // Dress knows just the parts of the rig, so the actors' pictures are added here. They
        // still name the textures of the actors until ChooseTexture below puts them on the
        // scene's, which is why it comes after.
        figure.skins[""].insert(m_Rigs[name].worn.begin(), m_Rigs[name].worn.end());
        m_Book.ChooseTexture(figure);
        m_Book.m_Figures.push_back(std::move(figure));
    }

    Json ReadClip(const Rig& rig, const YAML::Node& source)
    {
        CheckKeys(source, {"length", "loop", "strike", "hit", "stride", "acts", "shows", "bones", "slots"});
        Json clip;
        for (const char* key : {"length", "strike", "hit", "stride"})
            if (source[key])
                clip[key] = Number(source[key]);
        if (!source["length"])
            Error(source, "a movement needs a length");
        if (source["loop"])
            clip["loop"] = source["loop"].as<bool>();
        // `acts` need the length read above. `slots` are written last, so keys given by hand for
        // "mouth/open" replace those that `shows` made for it.
        for (const auto& entry : source["acts"])
            ReadActs(rig, clip, entry.first, entry.second);
        for (const auto& entry : source["shows"])
            ReadShown(rig, clip, entry.first, entry.second);
        for (const auto& entry : source["bones"]) {
            Place(rig.bones, entry.first, "bone");
            CheckKeys(entry.second, engine::SkeletonPose::Names);
            for (const auto& channel : entry.second)
                clip["bones"][entry.first.Scalar()][channel.first.Scalar()] = ReadKeys(channel.second);
        }
        for (const auto& entry : source["slots"]) {
            Place(rig.slots, entry.first, "slot");
            clip["slots"][entry.first.Scalar()] = ReadKeys(entry.second);
        }
        return clip;
    }

    // chief: { 0: walk 1.5, 2: idle }
    void ReadActs(const Rig& rig, Json& clip, const YAML::Node& name, const YAML::Node& source)
    {
        const auto actor = rig.actors.find(name.Scalar());
        if (actor == rig.actors.end())
            return Error(name, "no figure '{}' plays here", name.Scalar());
        const Json& own = m_Book.m_Rigs.at(actor->second.rig);
        std::vector<Act> acts;
        for (const auto& entry : source) {
            const std::string& text = entry.second.Scalar();
            // In "walk 1.5" the space is at 4, which gives "walk" and the speed 1.5. In "idle"
            // there is none, so `space` is the length, the whole text is the name, and the speed
            // stays as Act has it.
            const size_t space = std::min(text.find(' '), text.size());
            Act act{Number(entry.first), text.substr(0, space)};
            // The actor's own `clips` may send the name to another movement; one that is not
            // listed there stands for itself.
            act.movement = actor->second.clips.value(act.movement, act.movement);
            // atof gives 0 for what is no number, so "walk fast" is caught by the test for the
            // speed below. One bad entry drops all the acts of this actor in the clip.
            if (space < text.size())
                act.speed = std::atof(text.c_str() + space);
            if (!own["clips"].contains(act.movement) || act.speed <= 0)
                return Error(entry.second, "there is no movement '{}'", text);
            acts.push_back(std::move(act));
        }
        AddActs(clip, name.Scalar(), own, acts, clip["length"]);
    }

    // mouth: { 0: shut, 0.4: open }
    void ReadShown(const Rig& rig, Json& clip, const YAML::Node& name, const YAML::Node& source)
    {
        const auto choice = rig.choices.find(name.Scalar());
        if (choice == rig.choices.end())
            return Error(name, "there is no choice '{}'", name.Scalar());
        for (const auto& entry : source)
            if (entry.second.Scalar() != "none")
                Place(choice->second, entry.second, "picture");
        // Each picture gets a key at each time, 1 where it is named and 0 elsewhere. { 0: shut,
        // 0.4: open } gives "mouth/shut" 1 at 0 and 0 at 0.4, and "mouth/open" the reverse. With
        // "none", which names no picture, all get 0.
        for (const std::string& picture : choice->second) {
            Json& keys = clip["slots"][name.Scalar() + "/" + picture] = Json::array();
            for (const auto& entry : source)
                keys.insert(keys.end(), {Number(entry.first), entry.second.Scalar() == picture ? 1 : 0, Hold});
        }
    }

    // { 0: 10, 0.4: -30 in, 0.5: 60 } gives [0, 10, 0, 0.4, -30, 2, 0.5, 60, 0]
    Json ReadKeys(const YAML::Node& source)
    {
        Json keys = Json::array();
        // Below zero, so that a first key at 0 passes. Two keys at the same time are reported as
        // well.
        double last = -1;
        for (const auto& entry : source) {
            const double time = Number(entry.first);
            if (time <= last)
                Error(entry.first, "keys stand in the order of their times");
            last = time;
            const std::string& text = entry.second.Scalar();
            // In "-30 in" the space is at 3: the value is "-30" and the ease "in", number 2. In
            // "60" it is the length, 2, and the first ease is taken.
            const size_t space = std::min(text.find(' '), text.size());
            const auto ease = space == text.size() ? Eases.begin() : std::ranges::find(Eases, text.substr(space + 1));
            if (ease == Eases.end())
                Error(entry.second, "'{}' is none of {}", text.substr(space + 1), fmt::join(Eases, ", "));
            double value = 0;
            // from_chars stops at the first character that it cannot use: in "10px" that is at 2
            // and not at the end, 4, so the text is reported. Unlike atof it does not depend on
            // the locale.
            if (std::from_chars(text.data(), text.data() + space, value).ptr != text.data() + space)
                Error(entry.second, "'{}' is no number", text.substr(0, space));
            keys.insert(keys.end(), {time, value, ease - Eases.begin()});
        }
        if (keys.empty())
            Error(source, "there are no keys");
        return keys;
    }

    // --- figures ----------------------------------------------------------------------------------------------------

    YAML::Node WithBase(const YAML::Node& node, int depth = 0)
    {
        // The figure wins over its base, and the base over its own base. Figures that use each
        // other in a circle would never end; the depth stops them after nine steps.
        if (!node["use"])
            return node;
        const auto base = m_Figures.find(node["use"].Scalar());
        if (base == m_Figures.end() || depth > 8) {
            Error(node["use"], "there is no figure '{}' to start from", node["use"].Scalar());
            return node;
        }
        return Merged(WithBase(base->second.node, depth + 1), node);
    }

    std::optional<Figure> ReadFigure(const std::string& name, const Source& source)
    {
        m_File = source.file;
        const YAML::Node node = WithBase(source.node);
        const auto rig = m_Rigs.find(node["rig"] ? node["rig"].Scalar() : "soldier");
        if (rig == m_Rigs.end()) {
            Error(node["rig"], "there is no rig '{}'", node["rig"].Scalar());
            return {};
        }
        // These checks look at the figure's own text and not at the merged node, so a mistake in a
        // base is not reported again for each figure that uses it.
        CheckKeys(source.node, {"use", "rig", "pose", "size", "tint", "parts", "colours", "bones", "clips", "skins",
                                "large", "crowd"});
        CheckStance(rig->second, source.node);
        CheckColours(source.node["colours"]);

        Figure figure{.name = name, .file = source.file, .rig = rig->first};
        YAML::Node stance;
        // A later pose wins over an earlier one, and the figure's own stance, merged below, wins
        // over them all. reset matters here: the first Merged returns the rig's pose itself, and a
        // plain assignment to `stance` would then write through that handle into the rig, for
        // every figure after this one.
        for (const auto& pose : node["pose"]) {
            if (rig->second.poses[pose.Scalar()])
                stance.reset(Merged(stance, rig->second.poses[pose.Scalar()]));
            else
                Error(pose, "there is no pose '{}'", pose.Scalar());
        }
        stance.reset(Merged(stance, OnlyStance(node)));
        for (const auto& bone : stance["bones"])
            for (const auto& value : bone.second)
                figure.bones[bone.first.Scalar()][value.first.Scalar()] = value.second.as<double>(0);
        // Comes after the loop, so that `size` replaces what poses or `bones` say about the width
        // and height of the ground.
        if (node["size"])
            figure.bones["ground"]["wide"] = figure.bones["ground"]["tall"] = Number(node["size"]);
        for (const auto& clip : stance["clips"])
            figure.clips[clip.first.Scalar()] = clip.second.Scalar();
        if (node["tint"])
            figure.tint = node["tint"].Scalar();

        // Without a list under `skins` the figure gets each skin from skins.yaml; with one, just
        // those named in it. Its own look is there in both cases.
        figure.skins[""] = Dress(rig->first, stance["parts"], node["colours"], YAML::Node());
        for (const auto& skin : m_Skins)
            if (!node["skins"] || Names(node["skins"], skin.first.Scalar()))
                figure.skins[skin.first.Scalar()] = Dress(rig->first, stance["parts"], node["colours"], skin.second);
        figure.isLarge = node["large"] && node["large"].as<bool>();
        figure.isInCrowds = node["crowd"] && node["crowd"].as<bool>();
        figure.age = AgeOf(name);
        // Has to come last: the texture depends on isLarge and age, and its name is written into
        // the pictures of the skins made above.
        m_Book.ChooseTexture(figure);
        return figure;
    }

    // What a pose or a figure says itself; after it has been merged with others, nobody knows any more where it stood.
    void CheckStance(const Rig& rig, const YAML::Node& stance)
    {
        for (const auto& bone : stance["bones"]) {
            Place(rig.bones, bone.first, "bone");
            CheckKeys(bone.second, engine::SkeletonPose::Names);
            for (const auto& value : bone.second)
                Number(value.second);
        }
        for (const auto& clip : stance["clips"])
            Place(rig.clips, clip.second, "movement");
        for (const auto& part : stance["parts"]) {
            Place(rig.slots, part.first, "slot");
            CheckPart(part.second);
        }
    }

    void CheckPart(const YAML::Node& part)
    {
        const std::string& name = part.Scalar();
        if (name.empty() || m_Book.m_Parts.contains(name))
            return;
        // Drawings outside figures/parts are read when something first names them. This check
        // therefore also loads, and has to run before Dress, which leaves out parts that the book
        // lacks.
        if (IsArt(name) && std::filesystem::exists(m_Book.File({.part = name})))
            ReadPart(m_Book.File({.part = name}), name);
        else
            Error(part, "there is no drawing 'parts/{}.svg'", name);
    }

    void CheckColours(const YAML::Node& colours)
    {
        for (const auto& colour : colours)
            if (m_KnowsAllColours && !m_Book.m_Colours.contains(colour.second.Scalar()))
                Error(colour.second, "there is no colour '{}'", colour.second.Scalar());
    }

    static bool Names(const YAML::Node& list, const std::string& name)
    {
        return std::ranges::any_of(list, [&](const YAML::Node& entry) { return entry.Scalar() == name; });
    }

    static YAML::Node OnlyStance(const YAML::Node& node)
    {
        // A map even if nothing goes into it: Merged lets anything else replace the base, and a
        // figure without a stance of its own would lose its poses.
        YAML::Node stance(YAML::NodeType::Map);
        for (const char* key : {"bones", "clips", "parts"})
            if (node[key])
                stance[key] = node[key];
        return stance;
    }

    Figure::Skin Dress(const std::string& rig, const YAML::Node& wears, const YAML::Node& dyed, const YAML::Node& skin)
    {
        // What is worn starts with the rig's parts, and `wears` replaces them slot by slot. With
        // colours the skin is read last and wins over the figure's own.
        std::map<std::string, std::string> parts = m_Rigs.at(rig).parts, colours;
        for (const auto& part : wears)
            parts[part.first.Scalar()] = part.second.Scalar();
        for (const YAML::Node& source : {dyed, skin["colours"]})
            for (const auto& colour : source)
                colours[colour.first.Scalar()] = colour.second.Scalar();

        Figure::Skin dressed;
        const YAML::Node changes = skin["parts"];
        for (const auto& [slot, worn] : parts) {
            // A skin swaps by the name of the part and not by slot: {mop: helmet} puts a helmet
            // wherever a mop would be. `changes` is tested first, because yaml-cpp throws when a
            // missing node is asked for a key.
            const std::string part = changes && changes[worn] ? changes[worn].Scalar() : worn;
            if (!m_Book.m_Parts.contains(part))
                continue; // nothing, or reported already
            FigurePicture& picture = dressed[slot];
            picture.part = part;
            // With hair and coat dyed, a hat that shows only hair lists just the hair, so wearers
            // with different coats share its picture. Colours that the book does not know are left
            // out, or Draw would throw on them.
            for (const std::string& what : m_Coloured[part])
                if (const auto colour = colours.find(what);
                    colour != colours.end() && m_Book.m_Colours.contains(colour->second))
                    picture.colours.insert(*colour);
        }
        return dressed;
    }

    Job& m_Job;
    FigureBook& m_Book;
    std::filesystem::path m_File;
    std::map<std::string, Rig> m_Rigs;
    std::map<std::string, Source> m_Figures;
    std::map<std::string, std::set<std::string>> m_Coloured; // part → what can be coloured on it
    YAML::Node m_Skins;
    bool m_KnowsAllColours = true; // else a file of them is unreadable, and each wearer would be blamed
};

std::string FigurePicture::Name() const
{
    // The colours come out of a map, sorted, so equal pictures get the same name in whatever order
    // they were dyed.
    std::string name = texture + "/" + part;
    for (const auto& [what, colour] : colours)
        name += fmt::format(" {}={}", what, colour);
    return name;
}

FigureBook::FigureBook(Job& job) : m_Job(job)
{
    // The reader calls File, ChooseTexture and Texture on this book while filling it, so it runs
    // in the body, when the members exist.
    FigureReader(job, *this).Read();
}

FigureTexture FigureBook::Texture(const Figure& figure) const
{
    if (figure.isLarge)
        return {"close-ups/" + figure.name, 1.6, true, true};
    FigureTexture texture = m_Textures.at(figure.rig);
    // A figure of age 3 on the texture "figures" gets "figures/3". What is apart stays whole,
    // whatever the age.
    if (figure.age > 0 && !texture.apart) {
        texture.age = figure.age;
        texture.name += fmt::format("/{}", texture.age);
    }
    return texture;
}

void FigureBook::ChooseTexture(Figure& figure) const
{
    // The pictures hold a copy of the name, so this has to be called again after a change to the
    // rig, isLarge or age, and after adding pictures. A large figure's own name counts, too.
    const std::string name = Texture(figure).name;
    for (auto& [skin, worn] : figure.skins)
        for (auto& [slot, picture] : worn)
            picture.texture = name;
}

Figure FigureBook::InAge(const Figure& figure, int age) const
{
    Figure copy = figure;
    // The copy is not added to the book, so Find does not know "name/3". Name and age are set
    // before the texture is chosen, because it is made from them.
    copy.name += fmt::format("/{}", age);
    copy.age = age;
    ChooseTexture(copy);
    return copy;
}

const Figure* FigureBook::Find(std::string_view name) const
{
    // The pointer stays good as long as the book does, since no figures are added after the
    // constructor.
    const auto found = std::ranges::find(m_Figures, name, &Figure::name);
    return found == m_Figures.end() ? nullptr : &*found;
}

std::filesystem::path FigureBook::File(const FigurePicture& picture) const
{
    // "hat/mop" leads to figures/parts/hat/mop.svg, and "art/field/effects/puff" to
    // art/field/effects/puff.svg. Texture and colours play no role, so CheckPart can ask with a
    // name alone.
    return m_Job.Source((IsArt(picture.part) ? "" : "figures/parts/") + picture.part + ".svg");
}

std::string FigureBook::Draw(const FigurePicture& picture) const
{
    const std::string& drawn = m_Parts.at(picture.part);
    if (picture.colours.empty())
        return drawn;
    pugi::xml_document document;
    document.load_string(drawn.c_str());
    ForEachColoured(document, [&](pugi::xml_node node, const std::string& what, const std::string& shade) {
        const auto colour = picture.colours.find(what);
        if (colour == picture.colours.end())
            return;
        // A shape with fill="none" is coloured by its line, a gradient stop by its stop-color,
        // anything else by its fill.
        const bool outlined = node.attribute("fill").value() == std::string_view("none");
        const char* attribute = node.name() == std::string_view("stop") ? "stop-color" : outlined ? "stroke" : "fill";
        // The attribute must already stand in the drawing: in pugixml, assigning to a missing one
        // does nothing.
        node.attribute(attribute) = m_Colours.at(colour->second).at(shade).c_str();
    });
    struct Writer : pugi::xml_writer
    {
        std::string text;
        void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
    } writer;
    document.save(writer, "", pugi::format_raw | pugi::format_no_declaration);
    return writer.text;
}

} // namespace content
