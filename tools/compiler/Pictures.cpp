/*
 * Sorts the drawings below art/ into groups and packs each group into one or more atlases.
 * ReadGroups takes the groups from atlas.yaml, then CompilePictures gives each drawing to the
 * group whose folder matches the longest part of its path, adding a group where none matches. Only
 * when all drawings are placed are the atlases packed in parallel and their descriptions written
 * as JSON.
 */
#include "compiler/Atlas.h"
#include "compiler/Job.h"
#include "compiler/Yaml.h"
#include "engine/base/Json.h"

#include <algorithm>
#include <fmt/format.h>
#include <vector>

namespace content
{
namespace
{

struct Group
{
    AtlasGroup atlas;
    std::vector<std::string> folders;
    // Where the group stands in atlas.yaml, for complaints; 0 for groups that CompilePictures
    // adds.
    int line;
    bool byAge = false;
};

// Length of the part of the path that the group names, or 0.
size_t Claim(const Group& group, const std::string& picture)
{
    size_t longest = 0;
    // The added slash keeps "ui" from claiming "uix/coin". For "ui/shop/coin" the folder "ui"
    // gives 2 and "ui/shop" gives 7. A folder may also name a single picture.
    for (const std::string& folder : group.folders)
        if (picture == folder || picture.starts_with(folder + "/"))
            longest = std::max(longest, folder.size());
    return longest;
}

std::vector<Group> ReadGroups(Job& job, const std::filesystem::path& file)
{
    std::vector<Group> groups;
    // Without the file there are no groups, and pictures are then grouped by top folder.
    const YAML::Node document = std::filesystem::exists(file) ? ReadYaml(job, file) : YAML::Node();
    for (const auto& entry : document) {
        const std::string name = entry.first.Scalar();
        // A group covers the folder of its own name until `folders` replaces that list, so a name
        // with nothing after it is a complete entry.
        Group group{{.asset = "Assets/GameMain/Pictures/" + name}, {name}, Line(entry.first)};
        if (!entry.second.IsMap() && !entry.second.IsNull()) {
            job.Error(file, group.line, fmt::format("'{}' has the wrong form", name));
            continue;
        }
        for (const auto& value : entry.second) {
            const std::string key = value.first.Scalar();
            try {
                if (key == "folders")
                    group.folders = value.second.as<std::vector<std::string>>();
                else if (key == "pixels")
                    group.atlas.pixels = value.second.as<double>();
                else if (key == "alone")
                    group.atlas.alone = value.second.as<bool>();
                else if (key == "while-shown")
                    group.atlas.whileShown = value.second.as<bool>();
                else if (key == "opaque")
                    group.atlas.opaque = value.second.as<bool>();
                else if (key == "copies")
                    group.atlas.copies = value.second.as<int>();
                else if (key == "by-age")
                    group.byAge = value.second.as<bool>();
                else
                    job.Error(file, Line(value.first),
                              fmt::format("'{}' is none of folders, pixels, alone, while-shown, opaque, copies, by-age",
                                          key));
            } catch (const YAML::Exception&) {
                // Reading goes on after a mistake, so that one build reports all of them.
                job.Error(file, Line(value.first), fmt::format("'{}' has the wrong form", key));
            }
        }
        groups.push_back(std::move(group));
    }
    return groups;
}

} // namespace

void CompilePictures(Job& job)
{
    const std::filesystem::path art = job.Source("art"), groupFile = art / "atlas.yaml";
    std::vector<Group> groups = ReadGroups(job, groupFile);
    for (const std::filesystem::path& file : job.Sources()) {
        if (file.extension() != ".svg")
            continue;
        const std::string name = file.lexically_relative(art).replace_extension();
        // Among equal claims the first group wins. Without groups the result is end(), which must
        // be ruled out before it is used.
        auto best = std::ranges::max_element(groups, {}, [&](const Group& group) { return Claim(group, name); });
        if (best == groups.end() || Claim(*best, name) == 0) {
            // What no group names shares a texture with its top folder.
            const std::string folder = name.substr(0, name.find('/'));
            // Inserting may move the groups, so `best` is taken anew. Later pictures of the same
            // folder find this group through Claim.
            best = groups.insert(groups.end(), {{.asset = "Assets/GameMain/Pictures/" + folder}, {folder}, 0});
        }
        best->atlas.pictures.push_back({name, file});
    }
    std::vector<AtlasGroup> atlases;
    // Groups added above hold at least one picture, so the warning only concerns entries of
    // atlas.yaml.
    for (const Group& group : groups) {
        if (group.atlas.pictures.empty())
            job.Warning(groupFile, group.line, "no picture belongs to this group");
        else if (group.byAge)
            std::ranges::copy(SplitByAge(group.atlas), std::back_inserter(atlases));
        else
            atlases.push_back(group.atlas);
    }
    // The list of atlases is complete by now and is only read here, so the threads can share it.
    job.Parallel(atlases.size(), [&](size_t i) {
        job.Write(atlases[i].asset + ".json", engine::JsonText(PackAtlas(job, atlases[i])));
    });
}

} // namespace content
