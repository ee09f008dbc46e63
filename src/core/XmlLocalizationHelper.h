#pragma once

#include "framework/texts/LocalizationHelper.h"

namespace Corvane
{

// Reads dictionaries of this form; those of other languages are passed over:
//
//   <Dictionaries><Dictionary Language="English"><String Key="Dialog.ConfirmButton" Value="OK"/>…
class XmlLocalizationHelper : public framework::LocalizationHelper
{
public:
    bool ParseData(framework::LocalizationComponent& dictionary, const std::string& text,
                   const framework::UserData& userData) override;
};

} // namespace Corvane
