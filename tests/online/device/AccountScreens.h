#pragma once

#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "engine/ui/InputField.h"

#include <functional>
#include <string>
#include <unistd.h>

namespace Corvane
{

// What a player does on the account's screens.
class AccountScreens
{
public:
    static constexpr const char *Address = "anna@example.org", *Password = "a long password";

    // Up to the moment when the picker asks the server. The way is "NewButton" or "AnotherButton".
    static void Enter(Driver& game, const std::string& way, const std::string& password = Password)
    {
        if (!game.Find("loginButton"))
            UIExtension::OpenUIForm(UIFormId::AccountLoginForm);
        game.Until("loginButton", 5);
        game.Tap("loginButton");
        game.Until(way, 5);
        game.Tap(way);
        game.Until("EnterButton", 5);
        Type(game, "AddressInput", Address);
        Type(game, "PasswordInput", password);
        game.Tap("EnterButton");
    }

    static void SignInAnew(Driver& game)
    {
        Enter(game, "NewButton");
        game.Gone("AccountPicker", 10);
        game.Until("AccountLoginForm/closeButton", 10);
        game.Expect("loginButton/Label", "Connected");
        game.Wait(1); // diamonds fly
        game.Tap("AccountLoginForm/closeButton");
        game.Gone("AccountLoginForm", 3);
    }

    // The game ends with it.
    static void SignOut(Driver& game)
    {
        UIExtension::OpenUIForm(UIFormId::AccountLoginoutForm);
        game.Until("m_LoginoutButton", 5);
        game.Tap("m_LoginoutButton");
        game.Until("AccountLoginoutConfirmForm/ConfirmButton", 5);
        game.Tap("AccountLoginoutConfirmForm/ConfirmButton");
    }

    // Up to the answer.
    static void Redeem(Driver& game, const std::string& code)
    {
        UIExtension::OpenUIForm(UIFormId::GiftRedemptionForm);
        game.Until("giftCodeInput", 5);
        Type(game, "giftCodeInput", code);
        game.Tap("GiftRedemptionForm/confirmButton");
        WaitTruly(game, [&game] { return game.Find("DialogForm") != nullptr; });
        game.Until("DialogForm/Confirm/ConfirmButton", 2);
    }

    // As long as a server may take, which is true time.
    static void WaitTruly(Driver& game, const std::function<bool()>& test)
    {
        for (int i = 0; i < 400 && !test(); ++i) {
            usleep(100'000);
            game.Frames(1);
        }
    }

    static void WaitForMainScreen(Driver& game)
    {
        game.Until("StartBtn", 30);
        game.Wait(1);
    }

    static void Type(Driver& game, const std::string& field, const std::string& text)
    {
        game.Tap(field);
        engine::InputField::Type(text);
        game.Frames(2);
    }
};

} // namespace Corvane
