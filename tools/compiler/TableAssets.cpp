// Numbers of screens, entities, sounds and features: what code asks for must be there, and name something.

#include "compiler/TableSet.h"
#include "core/screens/UIFormId.h"
#include "state/SystemOpenId.h"

#include <limits>
#include <set>

namespace content
{

using namespace Corvane;

namespace
{

using Runs = TableSet::Runs;

// All templates share the ids of table Entity. The first list are those that code asks for by number; units, houses,
// the stages' maps and projectiles are asked for by their own tables.
const Runs FixedEntities = {
    {9001, 9002},     {70001, 70004},   {70006, 70045},   {70047, 70060},   {80001, 80001},   {90001, 90018},
    {90100, 90101},   {90105, 90106},   {90109, 90117},   {90200, 90209},   {90301, 90309},   {91001, 91001},
    {92118, 92118},   {92217, 92217},   {92316, 92316},   {92417, 92417},   {92515, 92515},   {92520, 92520},
    {93100, 93101},   {93103, 93106},   {93109, 93113},   {93115, 93117},   {110103, 110105}, {110303, 110303},
    {110403, 110403}, {110405, 110405}, {110503, 110505}, {110603, 110605},
};

// Both ends of a run belong to it. These ranges are wider than FixedEntities and must cover it: a
// fixed id outside them would be demanded as a row and then refused for its number.
const Runs EntityRanges = {
    {9001, 9002},   {10101, 19999}, {20100, 29999}, {40101, 49999},   {60101, 69999},
    {70001, 71999}, {80001, 80001}, {90001, 93117}, {100101, 100199}, {110103, 110605},
};

// A template bears the number of its row, so that nobody fights in another one's clothes.
bool HasItsTemplate(const DREntity& entity)
{
    constexpr int slotZero = 20100; // somebody else's, since he is in no stage
    // Row 10101 needs a name that ends in "/10101", while 70001 lies outside both runs and may
    // have any name. The slash keeps "110101" from passing for 10101.
    const bool isNumbered = TableSet::Contains({{10101, 69900}, {100101, 100199}}, entity.Id) && entity.Id != slotZero;
    return !isNumbered || entity.AssetName.ends_with("/" + std::to_string(entity.Id));
}

void CheckEntities(const TableSet& t)
{
    for (const DREntity& entity : t.Rows<DREntity>()) {
        t.Expect(TableSet::Contains(EntityRanges, entity.Id), entity, "{} is in none of the ranges of entity ids",
                 entity.Id);
        t.Expect(HasItsTemplate(entity), entity, "AssetName: the template of {} has that number, too", entity.Id);
        t.Expect(t.Has().HasEntity(entity.AssetName), entity, "there is no template 'entities/{}'", entity.AssetName);
    }
    // The loop above sees only the rows that exist, so ids that code asks for need this check of
    // their own.
    t.ExpectRows<DREntity>(FixedEntities);
}

void CheckScreens(const TableSet& t)
{
    t.ExpectRows<DRUIForm>(TableSet::RunsOf<UIFormId, 1, 100>()); // templates open others
    // The limit follows the declaration of UIFormId: with one unsigned byte beneath it, it is 255.
    // A higher number would not fit into the enum.
    constexpr int last = std::numeric_limits<std::underlying_type_t<UIFormId>>::max();
    std::set<std::string> names;
    for (const DRUIForm& screen : t.Rows<DRUIForm>()) {
        t.Expect(screen.Id > 0 && screen.Id <= last, screen, "screens have the numbers 1 to {}", last);
        t.Expect(t.Has().HasScreen(screen.AssetName), screen, "there is no template 'screens/{}.yaml'",
                 screen.AssetName);
        // insert() yields false in `second` when the name is already in the set, so the first row
        // with a name passes and a later one is reported.
        t.Expect(names.insert(screen.AssetName).second, screen,
                 "'{}' stands in another row as well, and open screens are found by it", screen.AssetName);
        t.ExpectOneOf(screen, "UIGroupName", screen.UIGroupName, "Battle Popup Start Dialog Wait");
        // The reward popup credits when it opens, so a refused opening would lose the reward.
        t.Expect(screen.AllowMultiInstance == (screen.Id == 1 || screen.Id == 178), screen,
                 "AllowMultiInstance is True for the dialog (1) and the reward popup (178) only");
        t.Expect(!screen.PauseCoveredUIForm, screen, "PauseCoveredUIForm: a paused screen loses its routines");
    }
    for (const DRScene& scene : t.Rows<DRScene>()) {
        t.Expect(t.Has().HasScene(scene.AssetName), scene, "there is no template 'scenes/{}.yaml'", scene.AssetName);
        t.ExpectRowOf<DRMusic>(scene, "BackgroundMusicId", scene.BackgroundMusicId);
    }
    t.ExpectRows<DRScene>({{1, 2}});
}

void CheckSounds(const TableSet& t)
{
    t.ExpectRows<DRSound>(
        {{20000, 20002}, {20004, 20006}, {90100, 90117}, {90149, 90167}, {90199, 90199}, {90201, 90209}});
    // Effects and interface sounds come from different folders, so each table asks for its own
    // kind. A recipe in sounds/interface does not satisfy a row of DRSound.
    for (const DRSound& sound : t.Rows<DRSound>()) {
        t.Expect(t.Has().HasSound(sound.AssetName), sound, "there is no recipe 'sounds/effects/{}'", sound.AssetName);
        t.Expect(sound.Volume >= 0 && sound.Volume <= 1, sound, "Volume lies between 0 and 1");
        t.Expect(!sound.Loop, sound, "Loop: nobody would stop it");
    }
    t.ExpectRows<DRUISound>({{10001, 10001}, {10003, 10017}, {10028, 10028}, {10040, 10041}});
    for (const DRUISound& sound : t.Rows<DRUISound>()) {
        t.Expect(t.Has().HasUISound(sound.AssetName), sound, "there is no recipe 'sounds/interface/{}'",
                 sound.AssetName);
        t.Expect(sound.Volume >= 0 && sound.Volume <= 1, sound, "Volume lies between 0 and 1");
    }
    t.ExpectRows<DRMusic>({{10000, 10001}, {10003, 10003}});
    for (const DRMusic& music : t.Rows<DRMusic>())
        t.Expect(t.Has().HasMusic(music.AssetName), music, "there is no score 'music/{}'", music.AssetName);
}

// Counters that stand still or step over a value can not open what waits for exactly that value.
void CheckFeatures(const TableSet& t)
{
    // The enum drives this check: a value added at the end of its first run demands a row without
    // any change here, unless it is also put into `closed`.
    const Runs features = TableSet::RunsOf<SystemOpenId, 1>();
    const Runs closed = {{4, 4}, {13, 13}, {25, 25}}; // for ever, so they have no row
    for (int id = features.front().first; id <= features.front().second; ++id)
        if (!TableSet::Contains(closed, id))
            t.ExpectRows<DRSystemOpen>({{id, id}});
    t.ExpectRows<DRSystemOpen>(TableSet::RunsOf<SystemOpenId, 1001>()); // further stories only need their lines
    // A story usually has several lines, and the set keeps its number once. A story counts as told
    // as soon as one line bears it.
    std::set<int> told;
    for (const DRDialogLine& line : t.Rows<DRDialogLine>())
        told.insert(line.StoryId);

    // Nobody has more than 0 of kind 0, so {0, 1} never opens, while {0, 0} is open from the
    // start. Shut rows skip the checks of values below.
    const auto isShut = [](const DRSystemOpen& gate) { return gate.OpenType == 0 && gate.TypeNeed > 0; };
    // What a new player has: no battle, chapter 1 and building 1 on both sides, king level 1.
    const auto isOpenAtFirst = [](const DRSystemOpen& gate) {
        // Kinds 4 and 5 count chapter × 100 + building, so chapter 1 and building 1 make 101. Thus
        // {4, 101} and {11, 1} are open at first, {4, 102} and {1, 1} are not.
        const int have = gate.OpenType == 4 || gate.OpenType == 5 ? 101 : gate.OpenType == 11 ? 1 : 0;
        return have >= gate.TypeNeed;
    };

    // Screens show these conditions as fixed texts.
    const std::map<int, std::pair<int, int>> fixedValues = {
        {22, {5, 501}}, {23, {5, 1001}}, {37, {11, 1}},  {38, {11, 30}},
        {39, {11, 15}}, {40, {11, 20}},  {41, {11, 25}}, {42, {11, 10}},
    };
    // Both maps go from kind and value to the first row that uses them. They are separate, so a
    // popup and a story may share a value, but two stories or two popups may not.
    std::map<std::pair<int, int>, int> popups, stories;
    for (const DRSystemOpen& gate : t.Rows<DRSystemOpen>()) {
        // Kind 5 falls back at each evolution of the first chapter.
        const bool counts = TableSet::Contains({{0, 4}, {11, 11}}, gate.OpenType) || fixedValues.contains(gate.Id);
        // The ids in fixedValues pass here with whatever kind they have, which lets 22 and 23 use
        // kind 5. The comparison with their fixed pair further down holds them to the right one.
        t.Expect(counts, gate, "OpenType {}: a feature opens by 1 to 4 or 11", gate.OpenType);
        // Ids above 1000 pass here because they are stories. Their number is checked against the
        // dialog lines below.
        t.Expect(gate.Id > 1000 || (TableSet::Contains(features, gate.Id) && !TableSet::Contains(closed, gate.Id)),
                 gate, "nothing asks for a row {}", gate.Id);
        t.Expect(gate.IsGuide == (gate.Id > 1000), gate, "IsGuide is 1 for stories only");
        if (isShut(gate))
            continue;

        if (const auto fixed = fixedValues.find(gate.Id); fixed != fixedValues.end())
            t.Expect(std::pair(gate.OpenType, gate.TypeNeed) == fixed->second, gate, "the code expects {} {} here",
                     fixed->second.first, fixed->second.second);

        // These rows wait for one exact value, so a value that is never reached, or is already
        // passed at the start, would keep them closed for good. The others open at their value or
        // above it.
        const bool exact = gate.Id == 6 || gate.Id == 36 || gate.Id > 1000;
        const int building = gate.TypeNeed % 100;
        if (gate.OpenType == 4 || gate.OpenType == 5)
            t.Expect(!exact || (building >= 1 && building <= 6), gate,
                     "TypeNeed {}: no building has this number, and the feature waits for exactly it", gate.TypeNeed);
        // A story at {4, 101} is refused, since 101 is what a new player has; {4, 102} passes.
        t.Expect(!exact || !isOpenAtFirst(gate), gate, "a new player has passed this value already");

        const std::pair value(gate.OpenType, gate.TypeNeed);
        if (gate.Id > 1000) {
            t.Expect(told.contains(gate.Id - 1000), gate, "table DialogLine has no story {}", gate.Id - 1000);
            // emplace() leaves an existing entry alone and returns it. The first story at a value
            // therefore finds its own id here, and a second one finds the id of the first and is
            // reported.
            const int first = stories.emplace(value, gate.Id).first->second;
            t.Expect(first == gate.Id, gate, "story {} opens at the same value", first);
            // For 306 the next chapter is 306 / 100 + 1 = 4, whose first building is row 40401. If
            // that row is missing, chapter 3 is the last one and a story may open at its building
            // 6.
            const bool isTheEnd = !t.Find<DRBuilding>(40000 + (gate.TypeNeed / 100 + 1) * 100 + 1);
            t.Expect(building != 6 || isTheEnd, gate, "a story can not open at a chapter's last building");
        }
        if (TableSet::Contains({{16, 17}, {29, 32}, {35, 35}, {46, 46}}, gate.Id)) {
            const int first = popups.emplace(value, gate.Id).first->second;
            t.Expect(first == gate.Id, gate, "{} opens its popup at the same value", first);
        }
    }

    if (const DRSystemOpen* coins = t.Find<DRSystemOpen>(2))
        t.Expect(coins->OpenType == 1 && coins->TypeNeed == 1, *coins,
                 "this row tells new players from old ones: it opens with the first battle (1, 1)");
    // {1, 0}, {1, 1} and {4, 101} pass, {1, 2} does not: the food would come one battle too late.
    if (const DRSystemOpen* food = t.Find<DRSystemOpen>(12))
        t.Expect(isOpenAtFirst(*food) || (food->OpenType == 1 && food->TypeNeed <= 1), *food,
                 "the free food must be open in the first battle");
}

} // namespace

// The four checks hand nothing to one another, so another can be added at any place.
void CheckAssetTables(const TableSet& t)
{
    CheckEntities(t);
    CheckScreens(t);
    CheckSounds(t);
    CheckFeatures(t);
}

} // namespace content
