#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The compiled content that plays and tests start on: the folder that the variable CONTENT names, or the build's own.
std::string ContentFolder();

// Makes a copy of it in which one file differs, named by its path from "Assets" on; everything else is links. `change`
// gets the bytes of that file and answers with new ones.
void CopyContent(const std::string& copy, std::string_view file,
                 const std::function<std::string(const std::string&)>& change);

// The copy has a table SystemOpen in which these features are open from the start.
void CopyContentWithOpen(const std::string& copy, const std::vector<int>& features);
