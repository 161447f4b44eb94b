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

/// <summary>A container: what it may hold, what it costs, and how far its top prize is.</summary>
public sealed class BlackMarketContainerWidget : Component
{
    private RewardRow? _rewards;
    private bool _isFree;

    public Button BuyButton = null!;
    public PriceButton Price = null!;
    public TutorialFlagWidget GachaTutorialFlag = null!;

    [Authored]
    private Image _simpleChest = null!;

    /// <summary>What has the colour of its kind.</summary>
    [Authored]
    private ColorStyleComponent[] _styles = [];

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text _subHeader = null!;

    [Authored]
    private SuperProgressWidget _superProgress = null!;

    [Authored]
    private Transform _content = null!;

    [Authored]
    private int _places = 3;

    /// <summary>How many more there are.</summary>
    [Authored]
    private Text _overflow = null!;

    [Authored]
    private SceneObject _affordableMarker = null!;

    [Authored]
    private TimerWidget _timer = null!;

    [Authored]
    private Text _limit = null!;

    public BlackMarketContainerViewData Data { get; private set; } = null!;

    public void SetViewData(
        BlackMarketContainerViewData data, GachaContainerSettings settings, ITharnDb tharnDb, IUiPoolManager poolManager)
    {
        (Data, _isFree) = (data, false);
        _simpleChest.Sprite = settings.MainIcon;
        foreach (var style in _styles) style.ApplyStyle((int)settings.Style);
        _header.Localize(settings.ShortNameLocalizationKey);
        // The timer says it then.
        _subHeader.SceneObject.Active = data is not { IsScheduled: true, IsActive: true };
        _subHeader.Localize(data.IsScheduled
            ? LocalizationKeys.GachaScheduledContainerSubheader
            : LocalizationKeys.GachaSimpleContainerSubheader);
        if (data.IsActive) Price.ShowPrice(TharnCurrency.GachaKey, data.KeysPrice, data.HaveKeys);
        // A countdown leaves the clicks to its card, by which one can look into it.
        Price.GetComponent<Image>()!.BlocksInput = data.IsActive;
        _affordableMarker.Active = data is { HaveKeys: true, IsActive: true };
        _superProgress.SetSuperProgress(data.IsDisplaySuper, data.StepsLeftToSuperSpin, data.StepsTotalToSuperSpin);
        _timer.SceneObject.Active = data is { IsScheduled: true, IsActive: true };
        _limit.SceneObject.Active = data is { HasSpinLimit: true, IsActive: true };
        _limit.Localize(LocalizationKeys.GachaRegularChestAvailable, data.ScheduleEntryMaxSpins - data.TotalSpinCount);
        SetContent(data.Rewards, poolManager, tharnDb);
    }

    /// <summary>A video opens it now. Call it as often as you like.</summary>
    public void SetFree()
    {
        if (!Data.IsActive || _isFree) return;
        _isFree = true;
        Price.ShowFree();
        _affordableMarker.Active = true;
    }

    /// <summary>Call it in each frame: the countdown runs by the backend's clock.</summary>
    public void UpdateTimer(DateTime metaTime)
    {
        if (Data is not { IsScheduled: true, ScheduleEntryDateRange: { } range }) return;
        if (Data.IsActive) _timer.Show(range.End - metaTime);
        else Price.ShowTimer(range.Start - metaTime);
    }

    /// <summary>Gives its cells back.</summary>
    public void Clear() => _rewards?.Clear();

    private void SetContent(IReadOnlyList<BaseRewardContent> rewards, IUiPoolManager pools, ITharnDb tharnDb)
    {
        (_rewards ??= new RewardRow(_content)).Show(pools, tharnDb, rewards.Take(_places), null, null, isSmall: true);
        _overflow.SceneObject.Active = rewards.Count > _places;
        _overflow.Value = $"+{rewards.Count - _places}";
    }
}

/// <summary>How far the top prize of a container is.</summary>
public sealed class SuperProgressWidget : Component
{
    [Authored]
    private Slider _superProgressSlider = null!;

    [Authored]
    private Text _superProgressText = null!;

    /// <summary>1 when the next one holds it.</summary>
    [Authored]
    private ColorStyleComponent[] _superProgressGlares = [];

    public void SetSuperProgress(bool isDisplaySuper, int stepsLeft, int stepsTotal)
    {
        SceneObject.Active = isDisplaySuper || stepsTotal > 0;
        var isReady = isDisplaySuper || stepsLeft < 1;
        _superProgressSlider.Value = isDisplaySuper || stepsTotal < 1 ? 1 : 1 - ((float)stepsLeft / stepsTotal);
        foreach (var glare in _superProgressGlares) glare.ApplyStyle(isReady ? 1 : 0);
        if (isReady) _superProgressText.Localize(LocalizationKeys.GachaSuperPrizeReady);
        else _superProgressText.Localize(LocalizationKeys.GachaSuperPrizeCounter, stepsLeft);
    }
}
