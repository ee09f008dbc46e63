/*
 * Declares row types that link an id to an asset's name and its settings, along with rows of
 * numbers for aircraft, armor, asteroids and thrusters. The structs hold data without logic;
 * DataRowBase fills their fields from a text line or from binary. Cells reach the fields by place
 * and not by name, so the COLUMN lines have to stand in the order of the table's cells.
 */
#pragma once

#include "datatables/DataRowBase.h"

namespace Corvane
{

// These tables give the numbers that code and other tables use the short name of an asset.

struct DRUIForm : DataRow<DRUIForm>
{
    // Counted from 0 at the start of the line. ParseText drops this cell before it fills the
    // columns, so AssetName comes from cell 3 of the line, after the id in cell 1.
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(std::string, UIGroupName);
    COLUMN(bool, AllowMultiInstance);
    COLUMN(bool, PauseCoveredUIForm);
};

struct DRScene : DataRow<DRScene>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(int, BackgroundMusicId);
};

struct DRMusic : DataRow<DRMusic>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
};

struct DRSound : DataRow<DRSound>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(int, Priority);
    COLUMN(bool, Loop);
    COLUMN(float, Volume);
    COLUMN(float, SpatialBlend);
    COLUMN(float, MaxDistance);
};

// Not interchangeable with DRSound: a line laid out for that table would put its Loop cell into
// Volume, where "True" fails as a number.
struct DRUISound : DataRow<DRUISound>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(int, Priority);
    COLUMN(float, Volume);
};

struct DREntity : DataRow<DREntity>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
};

// Loaded and never read.
struct DRAircraft : DataRow<DRAircraft>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, ThrusterId);
    COLUMN(int, WeaponId0);
    COLUMN(int, WeaponId1);
    COLUMN(int, WeaponId2);
    COLUMN(int, ArmorId0);
    COLUMN(int, ArmorId1);
    COLUMN(int, ArmorId2);
    COLUMN(int, DeadEffectId);
    COLUMN(int, DeadSoundId);

    // The number after the stem is the key. As it begins at 0 here, key and index agree.
    FAMILY(int, WeaponId)
    FAMILY(int, ArmorId)
};

struct DRArmor : DataRow<DRArmor>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, MaxHP);
    COLUMN(int, Defense);
};

struct DRAsteroid : DataRow<DRAsteroid>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, MaxHP);
    COLUMN(int, Attack);
    COLUMN(float, Speed);
    COLUMN(float, AngularSpeed);
    COLUMN(int, DeadEffectId);
    COLUMN(int, DeadSoundId);
};

struct DRThruster : DataRow<DRThruster>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(float, Speed);
};

} // namespace Corvane
