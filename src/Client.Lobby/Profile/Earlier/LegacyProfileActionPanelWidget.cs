/*
 * Shows the next step for a creature as a large button, a confirmation, a required slot or a note
 * of the highest rank. SetState is the entry: it switches the four blocks by state, then hands
 * over to the one method that fills the visible block. The big button and the confirmation share
 * WritePrice for the price and Rise for the entrance. ExchangeTooltip is the small window that
 * clicks on the panel open, with one side for money and one for the team.
 */
using System.Numerics;
using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>What the earlier room's one large button is about.</summary>
public enum ProfileTharnState
{
    /// <summary>
    /// Default, TharnNotBought and NewRankAvailable share the big button; each of the others has a
    /// block of its own.
    /// </summary>
    Default = 0,
    SlotNotBought = 1,
    TharnNotBought = 2,
    NewRankAvailable = 3,
    Confirmation = 4,
    MaxRank = 5,
}

/// <summary>One large button that says what can be done for a creature. Only templates of the earlier creature room carry it.</summary>
public sealed class LegacyProfileActionPanelWidget : UiAnimation
{
    /// <summary>
    /// The moneyStyle of a price that can be paid, which is also the style index given to the price
    /// text.
    /// </summary>
    private const int Payable = 0;

    private readonly SequenceSlot _sequence = new();

    public Button BigButton = null!;
    public TutorialButtonWidget? TutorialTharnPurchase;
    public Button Cancel = null!;
    public Button Confirm = null!;
    public Button Required = null!;
    public ExchangeTooltip ActionTooltip = null!;

    [Authored]
    private Text _bigButtonPriceText = null!;

    [Authored]
    private Text _bigButtonDescriptionText = null!;

    [Authored]
    private BaseStyleComponent[] _bigButtonColor = [];

    [Authored]
    private BaseStyleComponent _bigButtonPriceColor = null!;

    [Authored]
    private BaseStyleComponent _bigButtonCurrency = null!;

    [Authored]
    private SceneObject _notify = null!;

    [Authored]
    private SceneObject _confirmation = null!;

    [Authored]
    private LayoutGroup _darkConfirmLayout = null!;

    [Authored]
    private SceneObject _activeDecor = null!;

    [Authored]
    private SceneObject _lockedDecor = null!;

    [Authored]
    private Text _confirmPriceText = null!;

    [Authored]
    private BaseStyleComponent _confirmColor = null!;

    [Authored]
    private BaseStyleComponent _confirmTextColor = null!;

    [Authored]
    private BaseStyleComponent _confirmPriceColor = null!;

    [Authored]
    private BaseStyleComponent _confirmCurrency = null!;

    [Authored]
    private SceneObject _maxRank = null!;

    [Authored]
    private SceneObject _slotRequired = null!;

    [Authored]
    private Text _requiredSlotText = null!;

    [Authored]
    private RectTransform _bigButtonRect = null!;

    /// <summary>
    /// True after SetState with Default and a moneyStyle of 0. The experience share has no part in
    /// it, so it also holds while the button still offers experience.
    /// </summary>
    public bool CanLevelUp { get; private set; }

    /// <param name="state">What the panel is about.</param>
    /// <param name="price">0 for what is free.</param>
    /// <param name="exp">The reached share of the level.</param>
    /// <param name="moneyStyle">0 for a price that can be paid, else 1.</param>
    /// <param name="isSoft">The price is in scutes.</param>
    /// <param name="nextLevel">That would be reached.</param>
    /// <param name="requiredSlot">That has to be opened first.</param>
    /// <param name="notify">Shows the dot.</param>
    public void SetState(
        ProfileTharnState state, int price, float exp, int moneyStyle, bool isSoft, int nextLevel, int requiredSlot, bool notify)
    {
        // Cleared first because SetBigButton alone sets it again; otherwise a confirmation or a
        // locked slot would keep the answer of the state before.
        CanLevelUp = false;
        var hasButton = state is ProfileTharnState.Default or ProfileTharnState.TharnNotBought or ProfileTharnState.NewRankAvailable;
        BigButton.SceneObject.Active = hasButton;
        _confirmation.Active = _darkConfirmLayout.Enabled = state == ProfileTharnState.Confirmation;
        _slotRequired.Active = state == ProfileTharnState.SlotNotBought;
        _maxRank.Active = state == ProfileTharnState.MaxRank;
        // MaxRank needs no filling, as its block has no values that depend on the arguments.
        if (hasButton) SetBigButton(state, price, exp, moneyStyle, isSoft, nextLevel, notify);
        else if (state == ProfileTharnState.Confirmation) SetConfirmation(price, moneyStyle, isSoft);
        else if (state == ProfileTharnState.SlotNotBought) SetSlot(requiredSlot);
    }

    /// <summary>
    /// Writes a price in one of two forms. A price of 0 hides the currency, takes the payable style
    /// whatever moneyStyle says, and reads as free. Any other price shows the amount, with currency
    /// style 0 for scutes and 1 for the other money.
    /// </summary>
    private static void WritePrice(Text text, BaseStyleComponent color, BaseStyleComponent currency, int price, int moneyStyle, bool isSoft)
    {
        currency.SceneObject.Active = price != 0;
        color.ApplyStyle(price == 0 ? Payable : moneyStyle);
        if (price == 0)
        {
            text.Localize("common.free");
            return;
        }

        text.ShowNothing();
        text.WriteAmount(price);
        currency.ApplyStyle(isSoft ? 0 : 1);
    }

    private void SetBigButton(ProfileTharnState state, int price, float exp, int moneyStyle, bool isSoft, int nextLevel, bool notify)
    {
        _notify.Active = notify;
        WritePrice(_bigButtonPriceText, _bigButtonPriceColor, _bigButtonCurrency, price, moneyStyle, isSoft);
        // Style, text key and object name are chosen together so that they can't drift apart. In
        // the default case the share decides the words: 0.6 gives "profile.buy.xp", while 1 gives
        // "profile.button.level".
        var (color, key, tapId) = state switch
        {
            ProfileTharnState.NewRankAvailable => (3, "profile.button.rank", "rang_up"),
            ProfileTharnState.TharnNotBought => (1, "dropteam.button.buy", "buy_tharn"),
            _ => (0, exp < 1 ? "profile.buy.xp" : "profile.button.level", "level_up"),
        };
        foreach (var part in _bigButtonColor) part.ApplyStyle(color);
        // The level is passed with each of the keys, whether or not the text makes use of it.
        _bigButtonDescriptionText.Localize(key, nextLevel);
        CanLevelUp = state == ProfileTharnState.Default && moneyStyle == Payable;
        Rise();
        // The object is renamed with the state, so its name is no fixed key for finding the
        // button.
        BigButton.SceneObject.Name = tapId;
    }

    private void SetConfirmation(int price, int moneyStyle, bool isSoft)
    {
        if (moneyStyle != Payable && isSoft) Confirm.Does(() => ActionTooltip.Open(0, 0));
        // A free step counts as payable here too. WritePrice makes the same choice for the price
        // alone, while the decor and the two styles below depend on this line.
        if (price == 0) moneyStyle = Payable;
        (_activeDecor.Active, _lockedDecor.Active) = (moneyStyle == Payable, moneyStyle != Payable);
        // Index 0 is the look for a payable step and 4 the look for one that is not; the text
        // style below follows the same pair.
        _confirmColor.ApplyStyle(moneyStyle == Payable ? 0 : 4);
        _confirmTextColor.ApplyStyle(moneyStyle == Payable ? 0 : 4);
        WritePrice(_confirmPriceText, _confirmPriceColor, _confirmCurrency, price, moneyStyle, isSoft);
        Rise();
    }

    /// <summary>
    /// The number goes into the label through the name that SlotNumber gives it, and a click opens
    /// the team side of the tooltip.
    /// </summary>
    private void SetSlot(int requiredSlot)
    {
        Required.Does(() => ActionTooltip.Open(requiredSlot));
        _requiredSlotText.Localize(LocalizationKeys.DropteamSlot, new SlotNumber(requiredSlot).Name);
    }

    /// <summary>
    /// Puts the rect back to -54 before moving it to 0, so repeated calls to SetState start from
    /// the same place instead of from a half-finished rise.
    /// </summary>
    private void Rise()
    {
        _bigButtonRect.AnchoredPosition = new Vector2(0, -54);
        Restart(_sequence).Y(_bigButtonRect, 0, 0.25f).Ease(EaseKind.OutBack);
    }
}

/// <summary>Tells what is lacking: a slot of the team, or money that can be exchanged.</summary>
public sealed class ExchangeTooltip : Component
{
    /// <summary>
    /// The tooltip puts no handlers on these two buttons itself; it just shows the side that is
    /// asked for.
    /// </summary>
    public Button BuyCurrency = null!;
    public Button GoToDropTeam = null!;

    [Authored]
    private Text _needMoney = null!;

    [Authored]
    private Text _convertPrice = null!;

    [Authored]
    private SceneObject _goToDropteam = null!;

    [Authored]
    private SceneObject _currencyConversion = null!;

    /// <param name="slot">That has to be opened first.</param>
    public void Open(int slot) => Show(hasMoney: false);

    /// <summary>
    /// Both amounts are written before the window becomes active, so it does not appear with the
    /// numbers of the last call.
    /// </summary>
    public void Open(int missingSoft, int hardPrice)
    {
        _needMoney.Write(missingSoft);
        _convertPrice.Write(hardPrice);
        Show(hasMoney: true);
    }

    public void Close() => SceneObject.Active = false;

    /// <summary>
    /// Exactly one of the two sides is on at a time, and the window itself is switched on last.
    /// </summary>
    private void Show(bool hasMoney) =>
        (_currencyConversion.Active, _goToDropteam.Active, SceneObject.Active) = (hasMoney, !hasMoney, true);
}
