using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="ISlotPurchasePopup"/>
public sealed class SlotPurchasePopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<SlotPurchasePopupWidget>(prefabsProvider, uiRootProvider, "buyslotpopup.prefab", true), ISlotPurchasePopup
{
    /// <summary>The slot for the largest creatures.</summary>
    private const int BigSlotNumber = 4;

    private ContentSlotViewModel? _model;

    public UIMessage<ContentSlotViewModel> Purchase { get; } = new();

    public UIMessage ToBank { get; } = new();

    public void Show(ContentSlotViewModel slot)
    {
        if (slot?.Lock.UnlockPrice is not { } price)
        {
            Log.Error("Slot price is missing!");
            return;
        }

        _model = slot;
        Widget.Question.ShowPrice(price.Currency, price.Price, price.MissingFunds);
        Widget.Question.Header.Localize(LocalizationKeys.BuyTharnSlotHeader[slot.Id.Index]);
        Widget.Question.Message.Localize(LocalizationKeys.BuyTharnSlotMessage[slot.Id.Index]);
        Widget.BigTharns.Active = slot.Id.Number == BigSlotNumber;
        Show();
    }

    public void ShowTutorialFlag(TutorialFlag flag)
    {
        if (flag.Settings.Type == TutorialFlagType.SlotPurchase) Widget.Question.Pointer.Show();
    }

    public void HideAllTutorialFlags() => Widget.Question.Pointer.Hide();

    protected override void OnWidgetInstantiate()
    {
        Widget.Question.Cancel.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.Question.Veil);
        Widget.Question.Bought.AddListener(() => Purchase.Set(_model!));
        Widget.Question.ToStore.AddListener(ToBank.Set);
    }
}

/// <summary>The parts of <see cref="SlotPurchasePopup"/>.</summary>
public sealed class SlotPurchasePopupWidget : Component
{
    public PriceQuestionWidget Question = null!;

    /// <summary>Shows who may stand in the largest slot.</summary>
    public SceneObject BigTharns = null!;
}
