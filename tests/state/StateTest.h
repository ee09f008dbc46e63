#pragma once

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "state/CurrencyManager.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <string>
#include <utility>
#include <vector>

namespace Corvane
{

// The player's store on a database of its own, without the game around it. It is 2027-01-04 08:00 in the zone of UTC.
class StateTest : public testing::Test
{
protected:
    StateTest();
    ~StateTest() override;
    void TearDown() override { EXPECT_EQ(Warnings(), Lines()); }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    // The process ends, and another goes on from what was saved.
    void StartAgain();

    // Game time passes.
    static void Wait(double seconds);
    static void SetTime(const std::string& utc) { engine::Clock::SetUtc(*engine::Dates::ParseIso(utc)); }

    // Puts a table in place, and takes the last one away: a line for each row, with tabs between its cells.
    template <class Row>
    void SetTable(const std::vector<std::string>& lines)
    {
        framework::DataTable<Row> table;
        for (const std::string& line : lines)
            table.AddLine("\t" + line);
        Load(std::make_unique<framework::DataTable<Row>>(), table.WriteData());
    }

    // The keys that were saved, and what the log has complained about, since the last question.
    using Lines = std::vector<std::string>;
    Lines Saved() { return std::exchange(m_Saved, {}); }
    Lines Warnings() { return std::exchange(m_Warnings, {}); }

    std::filesystem::path m_Folder;

private:
    void Begin();
    void Load(std::unique_ptr<framework::DataTableBase> table, const std::string& bytes);

    Lines m_Saved, m_Warnings;
    engine::Subscription m_Saves;
};

} // namespace Corvane
