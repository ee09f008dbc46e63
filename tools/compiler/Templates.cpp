/*
 * Compiles the templates that authors write in YAML into JSON assets. Compile reads the files into
 * one map, then resolves the templates, then writes those that have an asset path; reading comes
 * first because a template may use another from any file. Resolving is recursive: Apply takes a
 * layer of keys, copies in the template that `use` names and hands the keys in a fixed order to
 * setters, which fill an Object and its children. Tree then turns the finished objects into JSON
 * and leaves out what equals a default. Mistakes are reported to the Job with file and line.
 */
#include "compiler/Goods.h"
#include "compiler/Inventory.h"
#include "compiler/Job.h"
#include "compiler/TemplateObject.h"
#include "compiler/Yaml.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Json.h"
#include "engine/draw/Layer.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <map>
#include <regex>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace content
{
namespace
{

using Json = nlohmann::ordered_json;

struct Template
{
    // Templates are resolved on demand. InWork marks one whose Apply is still running, so meeting
    // it again in a `use` means a circle.
    enum State
    {
        Unread,
        InWork,
        Done,
    };

    fs::path file;
    std::string asset; // empty when only other templates use it
    YAML::Node node;
    State state = Unread;
    Object object;
};

// The numbers are left, bottom, right and top as parts of the parent, with y growing upwards.
// Where the two numbers of an axis differ, the object stretches along it: "stretch-top" runs from
// 0 to 1 in x and is fixed at 1 in y.
const std::map<std::string, std::vector<double>> Anchors = {
    {"center", {0.5, 0.5, 0.5, 0.5}}, {"top", {0.5, 1, 0.5, 1}},       {"bottom", {0.5, 0, 0.5, 0}},
    {"left", {0, 0.5, 0, 0.5}},       {"right", {1, 0.5, 1, 0.5}},     {"top-left", {0, 1, 0, 1}},
    {"top-right", {1, 1, 1, 1}},      {"bottom-left", {0, 0, 0, 0}},   {"bottom-right", {1, 0, 1, 0}},
    {"stretch", {0, 0, 1, 1}},        {"stretch-top", {0, 1, 1, 1}},   {"stretch-bottom", {0, 0, 1, 0}},
    {"stretch-left", {0, 0, 0, 1}},   {"stretch-right", {1, 0, 1, 1}},
};

bool IsLetter(char c)
{
    return std::isalpha(static_cast<unsigned char>(c));
}

// Whole numbers without a point, as an author would write them.
Json Number(double value)
{
    // Four decimals are kept: 0.123456 becomes 0.1235, and 2.00001 becomes the integer 2.
    const double rounded = std::round(value * 1e4) / 1e4;
    if (rounded == std::floor(rounded))
        return static_cast<int64_t>(rounded);
    return rounded;
}

Json List(const std::vector<double>& values)
{
    Json list = Json::array();
    for (const double value : values)
        list.push_back(Number(value));
    return list;
}

class Templates
{
public:
    explicit Templates(Job& job) : m_Job(job), m_Inventory(job) {}

    void Compile()
    {
        Read();
        // Resolve inserts nothing into the map, so this loop stays valid while a `use` leads to
        // other entries. Those finished on the way are returned at once when their turn comes.
        for (auto& [name, made] : m_Templates)
            Resolve(name);
        for (const auto& [name, made] : m_Templates)
            if (!made.asset.empty()) {
                CheckGoods(m_Job, made.object, {&made.file, made.node});
                // The second argument tells Tree that a screen lies in a parent with a rect. Other
                // assets start without one and get it from what they contain.
                m_Job.Write(made.asset, engine::JsonText(Tree(made.object, made.asset.starts_with(Screens), true)));
            }
        WriteProgramme();
    }

private:
    static constexpr std::string_view Screens = "Assets/GameMain/UI/UIForms/";
    static constexpr std::string_view Films = "Assets/GameMain/Films/";

    using Setter = void (Templates::*)(Object&, const Value&);

    // In the order in which they are applied: what dresses a component comes after what makes it.
    static const std::vector<std::pair<std::string_view, Setter>>& Keys()
    {
        // `use` and `export` have no setter, since Apply and ExportFolder deal with them, but
        // without an entry here Set would call them unknown. `color`, `fill`, `touch` and `layer`
        // need a component that an earlier key made, and `params` stands last because its targets
        // are checked against the children.
        static const std::vector<std::pair<std::string_view, Setter>> s_Keys = {
            {"use", nullptr},
            {"export", nullptr},
            {"active", &Templates::SetActive},
            {"at", &Templates::SetNumbers<&Object::at, 2, 3>},
            {"size", &Templates::SetNumbers<&Object::size, 2, 2>},
            {"anchor", &Templates::SetAnchor},
            {"inset", &Templates::SetNumbers<&Object::inset, 4, 4>},
            {"pivot", &Templates::SetNumbers<&Object::pivot, 2, 2>},
            {"scale", &Templates::SetScale},
            {"rotate", &Templates::SetRotation},
            {"image", &Templates::SetImage},
            {"text", &Templates::SetText},
            {"figure", &Templates::SetFigure},
            {"font", &Templates::SetFont},
            {"sprite", &Templates::SetSprite},
            {"tap", &Templates::SetTap},
            {"components", &Templates::SetComponents},
            {"color", &Templates::SetColor},
            {"fill", &Templates::SetFill},
            {"touch", &Templates::SetTouch},
            {"layer", &Templates::SetLayer},
            {"children", &Templates::SetChildren},
            {"params", &Templates::SetParams},
        };
        return s_Keys;
    }

    void Fail(const Value& value, const std::string& text) { m_Job.Error(*value.file, Line(value.node), text); }

    // --- files ------------------------------------------------------------------------------------------------------

    void Read()
    {
        const std::vector<fs::path>& files = m_Job.Sources();
        std::vector<YAML::Node> documents(files.size());
        // Each task writes to its own slot, so the results need no lock. ReadFile then runs in the
        // order of the sources, which decides which of two equal names is kept. Files of another
        // kind leave a null document, which ReadFile passes over.
        m_Job.Parallel(files.size(), [&](size_t i) {
            if (files[i].extension() == ".yaml")
                documents[i] = ReadYaml(m_Job, files[i]);
        });
        for (size_t i = 0; i < files.size(); ++i)
            ReadFile(files[i], documents[i]);
    }

    // `export: true`, or the folder where code looks for it.
    static std::string ExportFolder(const YAML::Node& made)
    {
        if (!made.IsMap() || !made["export"])
            return "";
        // `export: true` gives Templates and `export: false` nothing. A text that is neither yes
        // nor no is itself the folder, so `export: Items` leads to Assets/GameMain/Items/.
        bool exported = true;
        const bool isYesOrNo = YAML::convert<bool>::decode(made["export"], exported);
        return !isYesOrNo ? made["export"].Scalar() : exported ? "Templates" : "";
    }

    void ReadFile(const fs::path& file, const YAML::Node& document)
    {
        if (document.IsNull())
            return;
        if (!document.IsMap()) {
            m_Job.Error(file, Line(document), "a template begins with its name and a colon");
            return;
        }
        const fs::path path = file.lexically_relative(m_Job.Source("")).replace_extension();
        const std::string kind = path.begin()->string();
        bool hasOwn = false;
        for (const auto& entry : document) {
            const std::string name = entry.first.Scalar();
            const bool own = name == path.stem();
            hasOwn |= own;
            std::string key = name;
            // Entities are known by their path below entities: a template Wolf in entities/Enemy
            // has the key Enemy/Wolf, which is also what a `use` has to say. For the other kinds
            // the bare name is the key, so it may not occur in a second file. Normalising removes
            // the "." that a file directly in entities would bring in.
            if (kind == "entities")
                key = (path.parent_path().lexically_relative(kind) / name).lexically_normal().string();
            Template made{.file = file, .node = entry.second};
            // Entities get an asset without asking. In scenes, screens and films that holds for
            // the template named like its file, while helpers beside it need `export`.
            if (kind == "entities")
                made.asset = "Assets/GameMain/Entities/" + key + ".json";
            else if (kind == "scenes" && own)
                made.asset = "Assets/GameMain/Scenes/" + name + ".json";
            else if (kind == "screens" && own)
                made.asset = std::string(Screens) + name + ".json";
            else if (kind == "films" && own)
                made.asset = std::string(Films) + name + ".json";
            else if (const std::string folder = ExportFolder(entry.second); !folder.empty())
                made.asset = "Assets/GameMain/" + folder + "/" + name + ".json";
            made.object.name = name;
            const auto [there, added] = m_Templates.emplace(key, std::move(made));
            if (!added)
                m_Job.Error(file, Line(entry.first),
                            fmt::format("'{}' stands in {} as well", key, there->second.file.string()));
        }
        if (!hasOwn && (kind == "scenes" || kind == "screens" || kind == "films"))
            m_Job.Error(file, 1, fmt::format("no template here is called '{}' like the file", path.stem().string()));
    }

    // The names of all films, so that a new one needs no code.
    void WriteProgramme()
    {
        // The map is sorted by key, so the order of the names does not depend on the order of the
        // files. Without films an empty list is written.
        Json names = Json::array();
        for (const auto& [name, made] : m_Templates)
            if (made.asset.starts_with(Films))
                names.push_back(name);
        m_Job.Write(std::string(Films) + "Films.json", engine::JsonText(names));
    }

    // --- what authors say about an object ---------------------------------------------------------------------------

    const Object& Resolve(const std::string& name)
    {
        // `at` throws for an unknown name, so callers pass a key of the map or, like Use, look
        // first. A template that is Done is returned as it is. One that is InWork would come back
        // half filled, which Use prevents by asking for the state beforehand.
        Template& made = m_Templates.at(name);
        if (made.state == Template::Unread) {
            made.state = Template::InWork;
            m_Chain.push_back(name);
            Apply(made.object, {&made.file, made.node});
            m_Chain.pop_back();
            made.state = Template::Done;
        }
        return made.object;
    }

    // Puts one layer on top of what is known about the object. A null layer changes nothing, so
    // `Title:` alone is enough to have a child of that name.
    void Apply(Object& object, const Value& layer)
    {
        if (layer.node.IsNull())
            return;
        if (!layer.node.IsMap()) {
            Fail(layer, fmt::format("'{}' should have keys, such as {{ at: [0, 120] }}", object.name));
            return;
        }
        if (const YAML::Node use = layer.node["use"]) {
            // Use overwrites the whole object, so what was said before is taken out first and said
            // again on top of the new template. If a window gives its child a `text` and a user of
            // the window gives that child another `use`, the text survives. A `use` inside the
            // earlier layers has no setter and cannot bring the old template back. When Use fails,
            // the other keys of this layer are skipped.
            const std::vector<Value> earlier = std::move(object.layers);
            if (!Use(object, {layer.file, use}))
                return;
            for (const Value& said : earlier)
                ApplyKeys(object, said);
            object.layers = earlier;
        }
        object.layers.push_back(layer);
        ApplyKeys(object, layer);
    }

    bool Use(Object& object, const Value& use)
    {
        const std::string& name = use.node.Scalar();
        const auto found = m_Templates.find(name);
        if (found == m_Templates.end()) {
            Fail(use, fmt::format("there is no template '{}'", name));
            return false;
        }
        // This has to come before Resolve, which would hand out the unfinished object. If A uses B
        // and B uses A, the chain holds A and B, and the message ends in A > B > A.
        if (found->second.state == Template::InWork) {
            Fail(use, fmt::format("'{}' uses itself: {} > {}", name, fmt::join(m_Chain, " > "), name));
            return false;
        }
        // A copy, because the user goes on to change it and other users need the template as it
        // was. Children and params come along. The template's own layers are dropped: they are
        // already worked into the copy, and Apply would otherwise say them again after a change of
        // template.
        Object used = Resolve(name);
        used.name = std::move(object.name);
        used.layers.clear();
        object = std::move(used);
        return true;
    }

    void ApplyKeys(Object& object, const Value& layer)
    {
        // Params and unknown keys share the rank behind the last known key. Params therefore act
        // once the children are in place, and among equal ranks the multimap keeps the order in
        // which they were written.
        const auto rank = [&](const std::string& key) {
            if (object.params.contains(key))
                return Keys().end() - Keys().begin();
            return std::ranges::find(Keys(), key, &std::pair<std::string_view, Setter>::first) - Keys().begin();
        };
        std::multimap<ptrdiff_t, std::pair<YAML::Node, YAML::Node>> ranked;
        for (const auto& entry : layer.node)
            ranked.emplace(rank(entry.first.Scalar()), std::pair(entry.first, entry.second));
        for (const auto& [place, entry] : ranked) {
            const std::string& key = entry.first.Scalar();
            const Value value{layer.file, entry.second};
            // Params are looked up first, so one called `text` hides the object's own key `text`.
            // The targets are copied because SetTarget may change the object, its params included,
            // while the loop runs.
            if (const auto param = object.params.find(key); param != object.params.end())
                for (const std::string& target : std::vector(param->second))
                    SetTarget(object, target, value);
            else if (!Set(object, key, value))
                Fail({layer.file, Line(entry.first) > 0 ? entry.first : entry.second}, Unknown(key));
        }
    }

    // A param stands for a key of a child or of the object itself, or for a component's field: "Bar/Fill.Slider.value".
    void SetTarget(Object& object, const std::string& target, const Value& value)
    {
        // "Bar/Fill.Slider.value" splits into the child Bar/Fill, the key Slider and the field
        // value, which go below `components`. "Ribbon/Title.text" has no second dot; the computed
        // length then exceeds what is left, and substr stops at the end of the text.
        const size_t dot = target.find('.'), second = target.find('.', dot + 1);
        const std::string key = target.substr(dot + 1, second - dot - 1);
        YAML::Node layer;
        if (second == target.npos)
            layer[key] = value.node;
        else
            layer["components"][key][target.substr(second + 1)] = value.node;
        // An empty path, as in ".text", finds the object itself. That is set directly, since the
        // layer with the param is already remembered and Apply would store its effect a second
        // time. A child goes through Apply, so that the value survives a later `use`. SetParams
        // has checked the path, but a `use` on the way may have replaced the children since.
        if (Object* child = object.Find(target.substr(0, dot)); !child)
            Fail(value, fmt::format("'{}' has no child '{}' any more", object.name, target.substr(0, dot)));
        else if (child != &object)
            Apply(*child, {value.file, layer});
        else if (!Set(object, layer.begin()->first.Scalar(), {value.file, layer.begin()->second}))
            Fail(value, Unknown(key));
    }

    static std::string Unknown(const std::string& key)
    {
        if ((key[0] >= 'A' && key[0] <= 'Z') || key.starts_with("m_") || key.starts_with("_"))
            return fmt::format("'{}' should stand below `children:` or `components:`", key);
        return fmt::format("there is no key '{}' for an object", key);
    }

    // Answers whether there is such a key.
    bool Set(Object& object, const std::string& key, const Value& value)
    {
        const auto known = std::ranges::find(Keys(), key, &std::pair<std::string_view, Setter>::first);
        if (known == Keys().end())
            return false;
        if (known->second)
            (this->*known->second)(object, value);
        // True even if the setter complained, so the caller does not add a message about an
        // unknown key.
        return true;
    }

    static bool IsEmpty(const Value& value)
    {
        return value.node.IsNull() || (value.node.IsScalar() && value.node.Scalar().empty());
    }

    void SetActive(Object& object, const Value& value)
    {
        const Json flag = ToJson(value.node);
        if (flag.is_boolean())
            object.active = flag;
        else
            Fail(value, "`active` is true or false");
    }

    std::vector<double> Numbers(const Value& value, size_t least, size_t most)
    {
        // A single value counts as a list of one, so `scale: 2` and `scale: [2]` mean the same.
        // After an error the result is empty, which for a field of Object means that nobody said
        // anything.
        const Json list = value.node.IsSequence() ? ToJson(value.node) : Json::array({ToJson(value.node)});
        if (list.size() >= least && list.size() <= most && std::ranges::all_of(list, &Json::is_number))
            return list.get<std::vector<double>>();
        Fail(value, least == most ? fmt::format("{} numbers should stand here", least)
                                  : fmt::format("{} or {} numbers should stand here", least, most));
        return {};
    }

    template <std::vector<double> Object::*Field, size_t Least, size_t Most>
    void SetNumbers(Object& object, const Value& value)
    {
        object.*Field = Numbers(value, Least, Most);
    }

    void SetAnchor(Object& object, const Value& value)
    {
        if (value.node.IsSequence()) {
            object.anchor = Numbers(value, 4, 4);
            return;
        }
        const auto found = Anchors.find(value.node.Scalar());
        if (found == Anchors.end())
            Fail(value, fmt::format("there is no anchor '{}'", value.node.Scalar()));
        else
            object.anchor = found->second;
    }

    void SetScale(Object& object, const Value& value)
    {
        object.scale = Numbers(value, 1, 2);
        // One number serves both axes: [1.5] becomes [1.5, 1.5]. After an error the result is [1,
        // 1], no scaling.
        object.scale.resize(2, object.scale.empty() ? 1 : object.scale[0]);
    }

    void SetRotation(Object& object, const Value& value)
    {
        const std::vector<double> angle = Numbers(value, 1, 1);
        object.rotation = angle.empty() ? 0 : angle[0];
    }

    // Without a name it is a picture that code chooses.
    void SetPicture(Json& component, const Value& value)
    {
        // Erased before the test, so that `image:` without a name removes the picture that a used
        // template had set.
        component.erase("sprite");
        if (IsEmpty(value))
            return;
        CheckPicture(value);
        component["sprite"] = value.node.Scalar();
    }

    void CheckPicture(const Value& value)
    {
        if (!m_Inventory.HasPicture(value.node.Scalar()))
            Fail(value, fmt::format("there is no picture 'art/{}.svg'", value.node.Scalar()));
    }

    // Component creates what is missing, so `image:` alone is enough to have an Image. `color`,
    // `fill` and `touch` do not create one and complain instead.
    void SetImage(Object& object, const Value& value) { SetPicture(Component(object, "Image"), value); }
    void SetSprite(Object& object, const Value& value) { SetPicture(Component(object, "SpriteRenderer"), value); }

    // Without a key it is a text that code writes.
    void SetText(Object& object, const Value& value)
    {
        Json& text = Component(object, "Text");
        // An earlier `figure` leaves `content` and `localize` behind, which would contradict a
        // key.
        for (const char* earlier : {"key", "content", "localize"})
            text.erase(earlier);
        if (IsEmpty(value))
            return;
        const std::string& key = value.node.Scalar();
        if (!m_Inventory.HasText(key))
            Fail(value, fmt::format("texts/ has no English text '{}'{}", key,
                                    std::ranges::none_of(key, IsLetter) ? "; `figure` shows it as written" : ""));
        text["key"] = key;
    }

    void SetFigure(Object& object, const Value& value)
    {
        Json& text = Component(object, "Text");
        // Scalar gives the text as written, so `figure: 007` keeps its zeros. If one layer has
        // both, `figure` comes after `text` in Keys and wins.
        text["content"] = value.node.Scalar();
        text["localize"] = false;
        text.erase("key");
    }

    void SetFont(Object& object, const Value& value)
    {
        static const std::vector<std::string> s_Keys = {"size", "color", "outline", "width", "align", "wrap", "fit"};
        if (!value.node.IsMap())
            Fail(value, "a font is written `{ size: 50, … }`");
        // Settings are replaced one by one, so `font: { size: 50 }` leaves the colour of a used
        // template as it was.
        for (const auto& entry : value.node) {
            const std::string key = entry.first.Scalar();
            const Value setting{value.file, entry.second};
            if (std::ranges::find(s_Keys, key) == s_Keys.end())
                Fail({value.file, entry.first},
                     fmt::format("a font has {}, but no '{}'", fmt::join(s_Keys, ", "), key));
            else if (key == "color" || key == "outline")
                Component(object, "Text")[key] = Color(setting);
            else
                Component(object, "Text")[key] = ToJson(entry.second);
        }
    }

    std::string Color(const Value& value)
    {
        static const std::regex s_Form("#([0-9a-fA-F]{6}|[0-9a-fA-F]{8})");
        // Without quotes YAML takes the # for the start of a comment, and the null value arrives
        // here as an empty text. Six digits get full opacity at the end: '#102030' becomes
        // '#102030ff'.
        const std::string text = value.node.IsScalar() ? value.node.Scalar() : "";
        if (!std::regex_match(text, s_Form))
            Fail(value, "a colour is written '#rrggbb' or '#rrggbbaa', in quotes");
        return text.size() == 7 ? text + "ff" : text;
    }

    void SetColor(Object& object, const Value& value)
    {
        // Image comes first, so an object that has both components gets the colour on its image
        // alone.
        for (const char* name : {"Image", "SpriteRenderer"}) {
            if (!object.components.contains(name))
                continue;
            object.components[name]["color"] = Color(value);
            return;
        }
        Fail(value, "`color` goes with `image` or `sprite`; a text has its colour in `font`");
    }

    void SetFill(Object& object, const Value& value)
    {
        const std::string& way = value.node.Scalar();
        if (way != "horizontal" && way != "vertical" && way != "radial")
            Fail(value, "`fill` is horizontal, vertical or radial");
        else if (!object.components.contains("Image"))
            Fail(value, "`fill` goes with `image`");
        else
            object.components["Image"]["fill"] = way;
    }

    void SetTouch(Object& object, const Value& value)
    {
        const Json flag = ToJson(value.node);
        if (!flag.is_boolean() || !object.components.contains("Image"))
            Fail(value, "an image keeps touches from what lies behind it, `touch: false` lets them through");
        else
            object.components["Image"]["touch"] = flag;
    }

    void SetLayer(Object& object, const Value& value)
    {
        using engine::EnumNames;
        using engine::Layer;
        if (!EnumNames::Find<Layer>(value.node.Scalar()))
            Fail(value, fmt::format("a layer is one of {}", fmt::join(EnumNames::Names<Layer>(), ", ")));
        else if (!object.components.contains("SpriteRenderer"))
            Fail(value, "`layer` goes with `sprite`; other components have a field of that name");
        else
            object.components["SpriteRenderer"]["layer"] = value.node.Scalar();
    }

    void SetTap(Object& object, const Value& value)
    {
        // The whole text has to match. `Close`, `Shop.Open` and `Shop.Open(2)` do, but
        // `Shop.Open(f(2))` does not, since brackets cannot be nested.
        static const std::regex s_Form("[A-Za-z_]\\w*(\\.[A-Za-z_]\\w*)?(\\([^()]*\\))?");
        Json actions = Json::array();
        const auto add = [&](const YAML::Node& action) {
            if (action.IsScalar() && std::regex_match(action.Scalar(), s_Form))
                actions.push_back(action.Scalar());
            else
                Fail({value.file, action},
                     "a tap does `Component.Operation`, `Component.Operation(2)`, `Close` or the like");
        };
        if (value.node.IsSequence())
            std::ranges::for_each(value.node, add);
        else if (!value.node.IsNull())
            add(value.node);
        // The new list replaces an earlier one as a whole. `tap:` without a value gives an empty
        // list, a Button without an action.
        Component(object, "Button")["tap"] = std::move(actions);
    }

    static Json& Component(Object& object, const std::string& name)
    {
        // The brackets insert null for a new name, and erasing a key from null would throw, so it
        // becomes an object at once. An ordered_json keeps its entries in a vector, so the
        // reference holds only until another component is added.
        Json& component = object.components[name];
        if (component.is_null())
            component = Json::object();
        return component;
    }

    void SetComponents(Object& object, const Value& value)
    {
        if (value.node.IsSequence() || value.node.IsScalar()) {
            Fail(value, "components are written `Name: { field: value }`");
            return;
        }
        for (const auto& entry : value.node) {
            // Fields are merged into what is there, and those not named here keep their values.
            // `Slider:` without fields makes an empty component.
            Json& component = Component(object, entry.first.Scalar());
            if (entry.second.IsScalar() || entry.second.IsSequence())
                Fail({value.file, entry.second}, "the fields of a component are written `field: value`");
            else
                for (const auto& field : entry.second)
                    SetField(component, field.first.Scalar(), {value.file, field.second});
        }
    }

    void SetField(Json& component, const std::string& name, const Value& value)
    {
        CheckField(name, value);
        component[name] = ToJson(value.node);
    }

    // Goes into maps and lists at any depth. A list passes its name on, so both entries of
    // `sprite: [a, b]` are checked as pictures, while inside a map the inner keys decide. An
    // unquoted `#ffffff` arrives as null, hence the hint about quotes.
    void CheckField(const std::string& name, const Value& value)
    {
        if (value.node.IsNull())
            Fail(value, fmt::format("'{}' has no value; one that begins with # needs quotes", name));
        else if (name == "sprite" && value.node.IsScalar())
            CheckPicture(value);
        else if (name == "figure" && value.node.IsScalar() && !m_Inventory.HasFigure(value.node.Scalar()))
            Fail(value, fmt::format("there is no figure '{}'", value.node.Scalar()));
        else if (name == "tune" && value.node.IsScalar() && !m_Inventory.HasMusic(value.node.Scalar()))
            Fail(value, fmt::format("there is no tune 'music/{}.yaml'", value.node.Scalar()));
        else if (value.node.IsMap())
            for (const auto& entry : value.node)
                CheckField(entry.first.Scalar(), {value.file, entry.second});
        else if (value.node.IsSequence())
            for (const auto& entry : value.node)
                CheckField(name, {value.file, entry});
    }

    void SetChildren(Object& object, const Value& value)
    {
        if (value.node.IsSequence() || value.node.IsScalar()) {
            Fail(value, "children are written `Name: { … }`");
            return;
        }
        for (const auto& entry : value.node) {
            const std::string path = entry.first.Scalar();
            Object* child = object.Find(path);
            // A path such as `Bar/Fill` can change a child that exists, but not create one. A
            // plain name that is not found is appended, so the first mention decides the order of
            // the children.
            if (!child && path.find('/') != path.npos) {
                Fail({value.file, entry.first}, fmt::format("'{}' has no child '{}'", object.name, path));
                continue;
            }
            if (!child) {
                object.children.push_back({.name = path});
                // The pointer is taken after push_back, which may move the children in memory.
                child = &object.children.back();
            }
            Apply(*child, {value.file, entry.second});
        }
    }

    void SetParams(Object& object, const Value& value)
    {
        for (const auto& entry : value.node) {
            std::vector<std::string>& targets = object.params[entry.first.Scalar()];
            targets.clear();
            const auto add = [&](const YAML::Node& target) {
                const std::string text = target.IsScalar() ? target.Scalar() : "";
                // A text that begins with the dot means the object itself. Only the child is
                // checked here; whether the key exists shows when somebody sets the param.
                const size_t dot = text.find('.');
                if (dot == text.npos)
                    Fail({value.file, target}, "a param names a key of a child, such as `Ribbon/Title.text`");
                else if (!object.Find(text.substr(0, dot)))
                    Fail({value.file, target}, fmt::format("'{}' has no child '{}'", object.name, text.substr(0, dot)));
                else
                    targets.push_back(text);
            };
            if (entry.second.IsSequence())
                std::ranges::for_each(entry.second, add);
            else
                add(entry.second);
        }
    }

    // --- the resolved tree ------------------------------------------------------------------------------------------

    Json Tree(const Object& object, bool parentHasRect, bool isRoot) const
    {
        Json tree = {{"name", object.name}};
        if (!object.active)
            tree["active"] = false;
        // A rect is passed down: once an object has one, its children and their children have one
        // as well.
        const bool hasRect = parentHasRect || !object.size.empty() || !object.anchor.empty() ||
                             std::ranges::any_of(std::array{"Canvas", "Image", "Text"},
                                                 [&](const char* name) { return object.components.contains(name); });
        std::vector<double> position = object.at;
        // With a rect, x and y belong to its `at`, and the position keeps just the third number:
        // [10, 20, 5] gives the position [0, 0, 5] and `at` [10, 20]. Two numbers need no position
        // then.
        if (hasRect && position.size() == 3)
            position[0] = position[1] = 0;
        if (position.size() == 3 || (!hasRect && !position.empty()))
            tree["position"] = List(position);
        if (object.rotation != 0)
            tree["rotation"] = Number(object.rotation);
        if (!object.scale.empty() && object.scale != std::vector<double>{1, 1})
            tree["scale"] = List(object.scale);
        if (hasRect)
            tree["rect"] = Rect(object, isRoot && parentHasRect);
        if (const Json components = Components(object); !components.empty())
            tree["components"] = components;
        for (const Object& child : object.children)
            tree["children"].push_back(Tree(child, hasRect, false));
        return tree;
    }

    // A screen covers the window unless it says something else.
    Json Rect(const Object& object, bool isScreen) const
    {
        const std::vector<double>& centre = Anchors.at("center");
        const std::vector<double> pivot = object.pivot.empty() ? std::vector{0.5, 0.5} : object.pivot;
        std::vector<double> anchor = object.anchor;
        // The order matters from here on: NaturalSize has to know the anchor to see which axes
        // stretch, and Inset needs the final size of those that do not.
        if (anchor.empty())
            anchor = isScreen && object.size.empty() ? Anchors.at("stretch") : centre;
        std::vector<double> size = object.size, at = object.at;
        if (size.empty())
            size = NaturalSize(object, anchor);
        at.resize(2);
        if (!object.inset.empty())
            Inset(object.inset, anchor, pivot, at, size);

        // A centred anchor and pivot, a place of 0 and a size of 100 by 100 are left out, so
        // whoever reads the rect has to assume the same values.
        Json rect = Json::object();
        if (anchor != centre)
            rect["anchor"] = List(anchor);
        if (pivot != std::vector{0.5, 0.5})
            rect["pivot"] = List(pivot);
        if (at != std::vector{0.0, 0.0})
            rect["at"] = List(at);
        if (size != std::vector{100.0, 100.0})
            rect["size"] = List(size);
        return rect;
    }

    // An image without a size has that of its picture.
    std::vector<double> NaturalSize(const Object& object, const std::vector<double>& anchor) const
    {
        std::vector<double> size = {100, 100};
        if (object.components.contains("Image") && object.components["Image"].contains("sprite"))
            if (const auto picture = m_Inventory.PictureSize(object.components["Image"]["sprite"]))
                size = {(*picture)[0], (*picture)[1]};
        // Along a stretched axis the size is what is added to the parent's extent, so 0 fits
        // exactly. With "stretch-top" a picture of 300 by 80 gives {0, 80}.
        for (const int axis : {0, 1})
            if (anchor[axis] != anchor[axis + 2])
                size[axis] = 0;
        return size;
    }

    // Turns distances to the parent's edges into place and size. A side that is not stretched keeps its size, and only
    // its distance to the edge at which it is anchored counts.
    static void Inset(const std::vector<double>& inset, const std::vector<double>& anchor,
                      const std::vector<double>& pivot, std::vector<double>& at, std::vector<double>& size)
    {
        // An inset is left, bottom, right, top. Stretched over the full width with 10 on the left,
        // 30 on the right and pivot 0.5, the size is -40 and `at` moves by 10 - 20 = -10. Anchored
        // at the right with a width of 100, the same inset moves it by -(30 + 50) = -80. An
        // unstretched axis anchored anywhere between the edges ignores its inset.
        for (const int axis : {0, 1}) {
            const double low = inset[axis], high = inset[axis + 2];
            if (anchor[axis] != anchor[axis + 2]) {
                size[axis] = -low - high;
                at[axis] += low + pivot[axis] * size[axis];
            } else if (anchor[axis] == 0)
                at[axis] += low + pivot[axis] * size[axis];
            else if (anchor[axis] == 1)
                at[axis] -= high + (1 - pivot[axis]) * size[axis];
        }
    }

    static Json Components(const Object& object)
    {
        // The list holds pairs of name and fields. These four come first, in this order, whatever
        // the author wrote first; the others follow in the order in which they were added.
        Json list = Json::array();
        for (const char* name : {"Image", "Text", "SpriteRenderer", "Button"})
            if (object.components.contains(name))
                list.push_back({name, object.components[name]});
        const size_t dressed = list.size();
        for (const auto& [name, fields] : object.components.items())
            if (std::none_of(list.begin(), list.begin() + dressed, [&](const Json& done) { return done[0] == name; }))
                list.push_back({name, fields});
        return list;
    }

    Job& m_Job;
    const Inventory m_Inventory;
    // A std::map leaves its entries where they are. The references in Resolve and the file
    // pointers in the layers rely on that.
    std::map<std::string, Template> m_Templates;
    std::vector<std::string> m_Chain; // templates in work, each used by the one before
};

} // namespace

void CompileTemplates(Job& job)
{
    Templates(job).Compile();
}

} // namespace content
