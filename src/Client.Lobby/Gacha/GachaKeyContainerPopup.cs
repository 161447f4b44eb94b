using Client.Content;
using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>One container with all that it may hold, and the ways to open it.</summary>
public interface IGachaKeyContainerPopup : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage KeyShop { get; }

    /// <summary>Pressed without enough keys.</summary>
    UIMessage KeyNotEnoughShop { get; }

    UIMessage TutorSlide { get; }

    UIMessage OpenContainerForPrice { get; }

    UIMessage OpenContainerForAd { get; }

    /// <summary>The opening plays.</summary>
    bool IsOpening { get; }

    void SetContainerData(BlackMarketContainerViewData data);

    void SetContainerRewards(IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup);

    /// <summary>A video opens it, too.</summary>
    void SetFreeContainer();

    /// <param name="opened">What comes then, also when the player skips it.</param>
    void OpenContainer(Action opened);

    void UpdateScheduledContainerTimer(DateTime metaTime);

    void ShowTutorialFlag();

    void HideAllTutorialFlag();
}

/// <inheritdoc cref="IGachaKeyContainerPopup"/>
public sealed class GachaKeyContainerPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb, GachaDb gachaDb)
    : BasePopup<GachaKeyContainerPopupWidget>(prefabsProvider, uiRootProvider, "gachakeycontainerpopup.prefab", true, uiPoolManager),
    IGachaKeyContainerPopup
{
    private readonly ScriptableGachaDb _gachaDb = new(gachaDb);
    private RewardRow? _rewards;
    private BlackMarketContainerViewData? _viewData;
    private ICommonTooltipPopup? _tooltipPopup;

    public UIMessage KeyShop { get; } = new();

    public UIMessage KeyNotEnoughShop { get; } = new();

    public UIMessage TutorSlide { get; } = new();

    public UIMessage OpenContainerForPrice { get; } = new();

    public UIMessage OpenContainerForAd { get; } = new();

    public bool IsOpening => Widget.ContainerAnimation.IsOpening;

    public void SetContainerData(BlackMarketContainerViewData data)
    {
        _viewData = data;
        var settings = _gachaDb.GetSettings(data);
        Widget.Header.Localize(settings.FullNameLocalizationKey);
        Widget.Details.Localize(settings.DetailsLocalizationKey);
        Widget.SimpleChest.Sprite = settings.MainIcon;
        foreach (var style in Widget.Styles) style.ApplyStyle((int)settings.Style);
        Widget.Timer.SceneObject.Active = data is { IsScheduled: true, IsActive: true };
        Widget.LimitText.SceneObject.Active = data is { HasSpinLimit: true, IsActive: true };
        Widget.LimitText.Localize(LocalizationKeys.GachaRegularChestAvailableToOpen, data.ScheduleEntryMaxSpins - data.TotalSpinCount);
        Widget.FreeButton.SceneObject.Active = false;
        if (data.IsActive) Widget.PriceButton.ShowStep(TharnCurrency.GachaKey, data.KeysPrice, data.HaveKeys, "lobby.chest.open");
        Widget.KeyCurrency.Show(TharnCurrency.GachaKey, data.KeysWallet);
        Widget.SuperProgress.SetSuperProgress(data.IsDisplaySuper, data.StepsLeftToSuperSpin, data.StepsTotalToSuperSpin);
        Widget.ContainerAnimation.Close();
    }

    public void SetContainerRewards(IReadOnlyList<BaseRewardContent> rewards, ICommonTooltipPopup tooltipPopup)
    {
        _tooltipPopup = tooltipPopup;
        _rewards!.Show(UIPoolManager!, tharnDb, rewards, tooltipPopup, Widget.TooltipOrientationSettings);
        foreach (var cell in _rewards.Cells) cell.Button.Clicked.AddListener(() => Widget.List.Glide(cell.Rect!));
        Widget.List.ShowTop();
    }

    public void SetFreeContainer() => Widget.FreeButton.SceneObject.Active = true;

    public void OpenContainer(Action opened) =>
        Widget.ContainerAnimation.OpenContainer([.. _rewards!.Cells.Select(cell => cell.Animation!)], opened);

    public void UpdateScheduledContainerTimer(DateTime metaTime)
    {
        if (_viewData is not { IsScheduled: true, ScheduleEntryDateRange: { } range }) return;
        if (_viewData.IsActive) Widget.Timer.Show(range.End - metaTime);
        else Widget.PriceButton.ShowTimer(range.Start - metaTime);
    }

    public void ShowTutorialFlag() => Widget.GachaTutorialFlag.Show();

    public void HideAllTutorialFlag() => Widget.GachaTutorialFlag.Hide();

    public override void Clear() => _rewards?.Clear();

    protected override void OnWidgetInstantiate()
    {
        _rewards = new RewardRow(Widget.RewardsAnchor);
        Widget.CloseButton.Clicked.AddListener(Close.Set);
        Widget.KeysButton.Clicked.AddListener(KeyShop.Set);
        Widget.TutorSlide.Clicked.AddListener(TutorSlide.Set);
        Widget.FreeButton.Clicked.AddListener(OpenContainerForAd.Set);
        Widget.PriceButton.Does(() => (_viewData is { HaveKeys: true } ? OpenContainerForPrice : KeyNotEnoughShop).Set());
        Widget.SuperTooltipButton.Clicked.AddListener(ShowSuperTooltip);
        Widget.SkipAnimation.Clicked.AddListener(Widget.ContainerAnimation.Complete);
        KeyStep.GoOn(Widget.SceneObject, Widget.SkipAnimation);
    }

    private void ShowSuperTooltip()
    {
        if (_tooltipPopup is null || _viewData is null) return;
        var left = _viewData.IsDisplaySuper ? 0 : _viewData.StepsLeftToSuperSpin;
        if (left > 0) _tooltipPopup.SmallTooltip.SetView(LocalizationKeys.GachaSpecialRewards, [left]);
        else _tooltipPopup.SmallTooltip.SetView(LocalizationKeys.GachaSuperPrizeReady, []);
        _tooltipPopup.ShowSmallTooltip(Widget.SuperTooltipButton.Rect!, Widget.TooltipOrientationSettings);
    }
}

/// <summary>The parts of <see cref="GachaKeyContainerPopup"/>.</summary>
public sealed class GachaKeyContainerPopupWidget : Component
{
    public Button CloseButton = null!;
    public Button KeysButton = null!;
    public Button FreeButton = null!;
    public PriceButton PriceButton = null!;
    public Button TutorSlide = null!;
    public Button SkipAnimation = null!;
    public GachaKeyContainerAnimation ContainerAnimation = null!;
    public TutorialFlagWidget GachaTutorialFlag = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
    public Image SimpleChest = null!;
    public ColorStyleComponent[] Styles = [];
    public Text Header = null!;
    public Text Details = null!;
    public Text LimitText = null!;
    public AmountWidget KeyCurrency = null!;
    public TimerWidget Timer = null!;
    public Transform RewardsAnchor = null!;

    /// <summary>Scrolls what the container may hold.</summary>
    public CardListScroll List = null!;
    public SuperProgressWidget SuperProgress = null!;

    /// <summary>At the end of the way to the top prize.</summary>
    public Button SuperTooltipButton = null!;
}
