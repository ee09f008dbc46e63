// Tables on their way from an asset to those who read them.

#include "datatables/DataTableExtension.h"
#include "datatables/RowTypes.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/World.h"
#include "framework/assets/ResourceComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"
#include "framework/tables/DataTableComponent.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Loads small tables from a temporary folder and compares what was announced about them as one
// string. Write puts bytes into the folder that Assets reads from, and Load asks for them and lets
// first the asset and then the events arrive. Listeners for loaded tables, failed tables and
// logged warnings write into m_News, which Load returns. The log listener and the scene objects
// are global, so TearDown removes them before the next test.
class DataTableLoad : public testing::Test
{
protected:
    void SetUp() override
    {
        std::string name = (std::filesystem::temp_directory_path() / "tables-XXXXXX").string();
        // mkdtemp writes the unique ending over the X's in the string itself, which is why name is
        // not constant and is stored only afterwards.
        ASSERT_TRUE(mkdtemp(name.data()));
        m_Folder = name;
        engine::Assets::SetRoot(name);
        engine::Log::SetListener([this](engine::Log::Level level, std::string_view line) {
            if (level == engine::Log::Level::Warning)
                m_News += "warning: " + std::string(line) + "\n";
        });

        engine::SceneObject& services = engine::SceneObject::Create("Framework");
        services.Add<framework::ResourceComponent>();
        m_Tables = &services.Add<framework::DataTableComponent>();
        m_Events = &services.Add<framework::EventComponent>();
        m_Listening += m_Events->On<framework::DataTableLoaded>().Subscribe(
            [this](const framework::DataTableLoaded& news) { m_News += news.asset + " loaded\n"; });
        m_Listening += m_Events->On<framework::DataTableFailed>().Subscribe(
            [this](const framework::DataTableFailed& news) { m_News += news.asset + " failed: " + news.error + "\n"; });
    }
    void TearDown() override
    {
        // The subscriptions go before the components they listen to, and the loading threads stop
        // before their folder is deleted.
        m_Listening.Release();
        engine::World::Clear();
        engine::Assets::StopThreads();
        engine::Log::SetListener(nullptr);
        std::filesystem::remove_all(m_Folder);
    }

    // Answers with what was announced.
    std::string Load(const std::string& table, const std::string& asset)
    {
        m_News.clear();
        DataTableExtension::LoadDataTable(*m_Tables, table, asset, this);
        // The finished asset fires the events, which wait until the second call; the other way
        // round they would be missing from the answer.
        engine::Assets::Deliver(true);
        m_Events->Deliver();
        return m_News;
    }

    void Write(const std::string& asset, const std::string& bytes) const
    {
        // Binary mode keeps the bytes unchanged, and the stream closes at the end of the
        // statement, so Load finds a complete file.
        std::ofstream(m_Folder / asset, std::ios::binary) << bytes;
    }

    std::filesystem::path m_Folder;
    framework::DataTableComponent* m_Tables = nullptr;
    framework::EventComponent* m_Events = nullptr;
    engine::Subscriptions m_Listening;
    std::string m_News;
};

TEST_F(DataTableLoad, FindsTheRowTypeByTheTablesName)
{
    framework::DataTable<DRSunDrops> rows;
    rows.AddLine("\t7\t5\t60");
    Write("suns", rows.WriteData());

    EXPECT_EQ(Load("SunDrops", "suns"), "suns loaded\n");
    EXPECT_EQ(m_Tables->GetDataRow<DRSunDrops>(7)->DropCount, 5);
    EXPECT_EQ(m_Tables->GetDataRow<DRSunDrops>(8), nullptr);
    EXPECT_EQ(m_Tables->GetDataTable<DRSunDrops>("Extra"), nullptr);
    EXPECT_EQ(m_Tables->GetDataTable<DRMedal>(), nullptr);
    EXPECT_EQ(m_Tables->GetDataRow<DRMedal>(1), nullptr);

    // The part after the underscore names the table, the part before it the row type, so one row
    // type can fill several tables.
    EXPECT_EQ(Load("SunDrops_Extra", "suns"), "suns loaded\n");
    EXPECT_NE(m_Tables->GetDataTable<DRSunDrops>("Extra"), nullptr);
}

TEST_F(DataTableLoad, SaysWhatIsWrong)
{
    EXPECT_EQ(Load("", "suns"), "warning: Data table name is invalid.\n");
    // Two underscores make three parts, one more than a row type and a table name.
    EXPECT_EQ(Load("a_b_c", "suns"), "warning: Data table name is invalid.\n");
    EXPECT_EQ(Load("Suns", "suns"), "warning: Can not get data row type with class name 'Corvane.DRSuns'.\n");
    EXPECT_TRUE(Load("SunDrops", "nowhere").starts_with("nowhere failed: "));

    Write("suns", std::string("\2\7\5", 3)); // ends before its second column
    EXPECT_EQ(Load("SunDrops", "suns"), "suns failed: SunDrops row 7: the data ends too early\n");
    // A table that fails midway must not stay registered.
    EXPECT_EQ(m_Tables->GetDataTable<DRSunDrops>(), nullptr) << "half a table is none";
}

} // namespace
} // namespace Corvane
