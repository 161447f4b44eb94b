using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>Asks before a find of the daily shop is bought.</summary>
public interface IStoreRandomPopup : IExtendedWindow
{
    /// <summary>The slot's number.</summary>
    UIMessage<int> BuySlot { get; }

    UIMessage GoToBank { get; }

    UIMessage Close { get; }

    void Show(StoreRandomSlotData slot, ICommonTooltipPopup tooltipPopup);
}

/// <inheritdoc cref="IStoreRandomPopup"/>
public sealed class StoreRandomPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BasePopup<StoreRandomPopupWidget>(prefabsProvider, uiRootProvider, "storerandompopup.prefab", true, uiPoolManager), IStoreRandomPopup
{
    private RewardItemContainerWidget? _reward;
    private PriceData? _price;
    private int _slotNumber;

    public UIMessage<int> BuySlot { get; } = new();

    public UIMessage GoToBank { get; } = new();

    public void Show(StoreRandomSlotData slot, ICommonTooltipPopup tooltipPopup)
    {
        if (slot is not { Reward: { } reward, Price: { } price }) return;
        ReturnReward();
        (_slotNumber, _price) = (slot.SlotNumber, price);
        _reward = UIPoolManager!.Get<RewardItemContainerWidget>(UiPoolManager.RewardItemContainer, Widget.RewardAnchor, true);
        _reward.SetView(UIPoolManager, tharnDb, reward, tooltipPopup, Widget.TooltipOrientationSettings, isSmall: false);
        if (reward is CurrencyRewardContent currency)
        {
            Widget.RewardHeader.Localize(currency.GetHeaderLocalizationKey());
            Widget.RewardText.Localize("store.find.amount", NumericFormatExtension.Format(currency.Value));
        }
        else if (reward is TharnShardRewardContent shards && tharnDb.GetUi(shards.TharnDbId) is { } ui)
        {
            Widget.RewardHeader.Localize("shards.dna.tharn", "@" + ui.DisplayName);
            Widget.RewardText.Localize("store.find.strands", shards.Value, shards.OwnedCount);
        }

        Widget.BuyButton.ShowStep(price.Currency, price.Price, price.IsAffordable);
        Widget.NotEnough.Active = false;
        Show();
    }

    public override void Clear() => ReturnReward();

    protected override void OnWidgetInstantiate()
    {
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.CancelButton.Clicked.AddListener(Close.Set);
        CloseBeside(Widget.CloseBack);
        Widget.BuyButton.Does(() =>
        {
            if (_price is { IsAffordable: true }) BuySlot.Set(_slotNumber);
            else ShowNotEnough();
        });
        Widget.ToBank.Clicked.AddListener(() =>
        {
            GoToBank.Set();
            Hide();
        });
    }

    protected override void OnHide() => ReturnReward();

    private void ShowNotEnough()
    {
        Widget.NotEnough.Active = true;
        Widget.NotEnoughText.Localize(
            _price!.Value.CurrencyType == CurrencyType.Hard ? LocalizationKeys.CommonNotEnoughGold : LocalizationKeys.ProfileNotEnoughMoney,
            NumericFormatExtension.Format(_price.Value.MissingFunds));
    }

    private void ReturnReward()
    {
        if (_reward is not null) UIPoolManager!.ReturnToPool(_reward);
        _reward = null;
    }
}

/// <summary>The parts of <see cref="StoreRandomPopup"/>.</summary>
public sealed class StoreRandomPopupWidget : Component
{
    public Button CloseButton = null!;
    public Button CancelButton = null!;
    public Button CloseBack = null!;
    public PriceButton BuyButton = null!;
    public Transform RewardAnchor = null!;
    public Text RewardHeader = null!;
    public Text RewardText = null!;
    public SceneObject NotEnough = null!;
    public Text NotEnoughText = null!;
    public Button ToBank = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
}
