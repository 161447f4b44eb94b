using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>A button with a price, and the question that follows it. The buttons' names tell statistics what was pressed.</summary>
public sealed class PurchaseButtonWidget : Component
{
    public Button PurchaseButton = null!;
    public Button ConfirmButton = null!;
    public Button CancelButton = null!;
    public SceneObject MoneyPriceContainer = null!;
    public SceneObject ConfirmationPriceContainer = null!;
    public Text MoneyPrice = null!;
    public Text ConfirmationPrice = null!;

    /// <summary>What it cost before battles paid a part of it, struck through, and how much they paid.</summary>
    public Text FullPrice = null!;
    public Text PaidByBattles = null!;

    /// <summary>By the currency's name.</summary>
    public BaseStyleComponent CurrencyIconStyle = null!;
    public BaseStyleComponent ConfirmationCurrencyIconStyle = null!;

    /// <summary>1 for a price that is too high.</summary>
    public BaseStyleComponent ConfirmationPriceStyle = null!;
    public TutorialButtonWidget PurchaseTutorial = null!;
    public TutorialButtonWidget ConfirmationTutorial = null!;
    public SceneObject TutorialTooltip = null!;
    public Text TutorialTooltipText = null!;
    public SceneObject ActionNotification = null!;
    public SceneObject ActionGlare = null!;
    public SceneObject ConfirmationGlare = null!;

    /// <param name="isForShards">Then the button does not name the money that others pay.</param>
    public void SetBuyState(PriceData? money, bool isForShards)
    {
        Set(isForShards ? "DNAButton" : "Buy", "buy", money);
        if (isForShards) MoneyPriceContainer.Active = false;
    }

    public void SetLevelUpState(PriceData? money) => Set("Level_Up", "lvlup", money);

    public void SetRankUpState(PriceData? money) => Set("Rank_Up", "rankup", money);

    public void SetNotifications(NotificationData marks) =>
        (ActionNotification.Active, ActionGlare.Active, ConfirmationGlare.Active) = (marks.Notify, marks.Glare, marks.Glare);

    private void Set(string name, string action, PriceData? price)
    {
        PurchaseButton.SceneObject.Name = name;
        ConfirmButton.SceneObject.Name = "Confirm|" + action;
        CancelButton.SceneObject.Name = "Reject|" + action;
        MoneyPriceContainer.Active = ConfirmationPriceContainer.Active = price is not null;
        FullPrice.SceneObject.Active = PaidByBattles.SceneObject.Active = price is { PaidByBattles: > 0 };
        if (price is not { } known) return;
        if (known.CurrencyType is not (CurrencyType.Soft or CurrencyType.Hard))
        {
            Log.Error("Currency type is not supported: " + known.CurrencyType);
            return;
        }

        ConfirmationPriceStyle.ApplyStyle(known.IsAffordable ? 0 : 1);
        MoneyPrice.WriteAmount(known.Price);
        FullPrice.WriteAmount(known.Price + known.PaidByBattles);
        PaidByBattles.Localize("profile.paidbybattles", NumericFormatExtension.Format(known.PaidByBattles));
        ConfirmationPrice.WriteAmount(known.Price);
        CurrencyIconStyle.ApplyStyle(known.Currency.Name);
        ConfirmationCurrencyIconStyle.ApplyStyle(known.Currency.Name);
    }
}
