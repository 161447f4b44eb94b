using Client.Texts;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Battle;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>One place in the player's team: its creature, and whether that could grow now. Or nobody stands there.</summary>
public sealed class TharnPostCombatSlot : Component
{
    public TharnWidget TharnPortrait = null!;
    public SceneObject LockedState = null!;
    public SceneObject UnlockedState = null!;

    /// <summary>Where nobody stands: the place is still closed.</summary>
    public SceneObject Padlock = null!;

    /// <summary>Where nobody stands: somebody could.</summary>
    public SceneObject Vacant = null!;
    public SceneObject UpgradeReadyArrow = null!;

    /// <summary>That sign: 0 when it grows by a level, 1 by a rank.</summary>
    public StateStyleComponent Growth = null!;
    public Button SlotTharnButton = null!;
    public PostCombatTharnToolTip ToolTip = null!;

    public void ShowEmpty(bool isOpen)
    {
        (LockedState.Active, UnlockedState.Active) = (true, false);
        (Padlock.Active, Vacant.Active) = (!isOpen, isOpen);
    }

    public void Show(Tharn tharn, TharnPlayerSnapshot owner, ITharnDb tharnDb)
    {
        (LockedState.Active, UnlockedState.Active) = (false, true);
        SlotTharnButton.Opens(ToolTip.SceneObject);
        var (id, grade) = (tharn.Blueprint.TharnDbId, tharn.Balance.Grade);
        var ui = id < 0 ? null : tharnDb.GetUi(id);
        if (ui?.TharnIcon is null) Log.Error($"Drop team slot sprite for '{id}' is not found in TharnDB");
        var hasFullExp = tharn.MaxLevelInRank && tharn.Exp == tharn.ExpToNextLevel;
        TharnPortrait.SetOwnedState(ui?.TharnIcon, grade, tharn.Level, hasFullExp, tharn.MaxLevelInProgression);

        IReadOnlyList<Price> prices = [.. tharn.GetUpgradeCurrencyPrice(), .. tharn.GetUpgradeCurrencyShardsPrice()];
        var canPay = prices.Count > 0 && prices.All(owner.Wallet.CanAfford);
        ToolTip.MaxEvoLevelWarnGo.Active = tharn.MaxLevelInProgression;
        ToolTip.MaxExpGradeWarnGo.Active = tharn is { MaxLevelInRank: true, MaxLevelInProgression: false };
        ToolTip.MaxExpLevelWarnGo.Active = !tharn.MaxLevelInRank && canPay;
        UpgradeReadyArrow.Active = ToolTip.MaxExpGradeWarnGo.Active || ToolTip.MaxExpLevelWarnGo.Active;
        Growth.ApplyStyle(tharn.MaxLevelInRank ? 1 : 0);
        ToolTip.NameText.Localize(ui?.DisplayName);
        ToolTip.TharnFactionInfo.SetTharn(tharn.Level, grade, ui is null ? null : tharnDb.GetFaction(id));
    }
}
