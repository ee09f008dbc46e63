#pragma once

#include "core/reports/SysLogEnum.h"
#include "core/screens/UGuiForm.h"
#include "shop/Shop.h"

namespace Corvane
{

// A bundle that multiplies all coins of later battles, for good.
struct CoinBundle
{
    Shop Offer;
    int Multiply;
    int (*Owned)();
    void (*Save)(int multiply);
    int Diamonds; // that its own screen adds
    SysLogEnum::ActionType Logged;

    bool IsOwned() const { return Owned() >= Multiply; }

    static const CoinBundle Twice, Threefold;
    static const CoinBundle* Find(Shop offer);
};

// Offers one of the bundles.
class CoinBundleForm : public UGuiForm
{
public:
    void BuyCoin();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

protected:
    explicit CoinBundleForm(const CoinBundle& bundle) : m_Bundle(bundle) {}

private:
    void ShowOwned(bool isOwned);

    const CoinBundle& m_Bundle;
    engine::Ref<engine::SceneObject> m_BuyBtn, m_IsBuyObj;
};

class Buyx2CoinForm : public CoinBundleForm
{
public:
    Buyx2CoinForm() : CoinBundleForm(CoinBundle::Twice) {}
};

class BuyCoinForm : public CoinBundleForm
{
public:
    BuyCoinForm() : CoinBundleForm(CoinBundle::Threefold) {}
};

} // namespace Corvane
