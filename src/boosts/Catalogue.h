#pragma once

#include "core/GameEntry.h"
#include "framework/run/Service.h"

#include <string>
#include <string_view>

// What a collection needs when it is put together out of a table and the player's saves.
namespace Corvane
{

// The table of a catalogue; none before it has been read, and none in a run that is ending: what was built then would
// be left over for the next one.
template <class Row>
const framework::DataTable<Row>* CatalogueTable()
{
    return GameEntry::DataTable && !framework::Service::IsShuttingDown() ? GameEntry::DataTable->GetDataTable<Row>()
                                                                         : nullptr;
}

// The copies that are left to be spent. Damaged saves may name more than were obtained, or a debt; then it is as many
// as can be true, and the log tells of it. Whoever gets another number back than he gave saves it, or the next copies
// would fill a hole that is not there.
int SoundCopiesLeft(std::string_view collection, int id, int obtained, int left);

// The text of a key in the language of the moment, without markup. Nothing for no key.
std::string Translated(const std::string& key);

} // namespace Corvane
