using Client.Screens;
using Client.View;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The black market, where keys open containers.</summary>
public sealed class BlackMarketViewState : BaseMetaViewState
{
    private static readonly TimeSpan TimeBetweenQuestions = TimeSpan.FromSeconds(3);

    private readonly IBlackMarketWindow _blackMarketWindow;
    private readonly IGachaKeyContainerPopup _gachaKeyContainerPopup;
    private readonly IShardsTutorialWindow _slides;
    private readonly GachaContainersUpdater _gachaKeyContainerUpdater;
    private readonly GachaKeysUpdater _gachaKeysUpdater;
    private readonly IMetaUpBarWindow _bar;
    private List<BlackMarketContainerViewData> _gachaLines = [];
    private DateTimeOffset _asksForSaleAt;

    public BlackMarketViewState(BaseViewStateArgs viewArgs) : base(viewArgs, hasUpBar: true, cullingLobbyCamera: false, "gacha.blackmarket")
    {
        _blackMarketWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<IBlackMarketWindow>());
        _gachaKeyContainerPopup = Parts.Get<IGachaKeyContainerPopup>();
        _slides = Parts.Get<IShardsTutorialWindow>();
        _bar = Parts.Get<IMetaUpBarWindow>();
        _gachaKeyContainerUpdater = Use<GachaContainersUpdater>();
        _gachaKeysUpdater = Use<GachaKeysUpdater>();
        Parts.Get<StoreUpdater>().Below = _blackMarketWindow;
        Use<BlackMarketTutorialUpdater>();
    }

    public override string StateId => "meta_black_market";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel) =>
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));

    protected override void OnPlayerChanged(IMetaData metaData) => RefreshData(metaData);

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (_bar.KeysShop || _gachaKeyContainerPopup.KeyShop.TryGet()) _gachaKeysUpdater.Show("gacha_plus");
        if (_gachaKeyContainerPopup.KeyNotEnoughShop.TryGet()) _gachaKeysUpdater.Show("gacha_chest_open_no_keys");
        if (_blackMarketWindow.TutorSlide.TryGet()) _slides.Show(1);
        if (_gachaKeyContainerPopup.TutorSlide.TryGet()) _slides.Show(0);
        if (_blackMarketWindow.BuyContainer.TryGet(out var kind) && applicationModel.MetaData is { } metaData
            && metaData.LatestPlayerSnapshot!.Gacha.FirstOrDefault(line => line.Kind.Value == kind) is { } chosen)
        {
            _gachaKeyContainerUpdater.Show(BlackMarketContainerViewData.Create(metaData, chosen));
        }
    }

    protected override void OnPostModelUpdateMetaDerived(IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        var now = metaData.MetaServerTime;
        if (_gachaLines.Exists(line => line is { IsScheduled: true, IsActive: true } && !line.IsActuallyActiveNow(now.UtcDateTime)))
            RefreshData(metaData);
        if (now >= _asksForSaleAt
            && _gachaLines.Exists(line => !line.IsActive && line.ScheduleEntryDateRange?.Contains(now.UtcDateTime) == true))
        {
            _ = BeginSale(metaData);
        }

        if (ViewArgs.VideoAdsProvider.IsAvailable)
        {
            foreach (var line in metaData.LatestPlayerSnapshot!.Gacha.Where(line =>
                line.IsCanSpinViaVideoAd(now) && line.TimeToReset(now) <= TimeSpan.Zero))
            {
                _blackMarketWindow.SetFreeContainer(line.Kind.Value);
                if (_gachaKeyContainerUpdater.Kind == line.Kind.Value)
                    _gachaKeyContainerUpdater.SetFreeContainer(line.Description.VideoAd.Placement);
            }
        }

        _blackMarketWindow.UpdateScheduledContainersTimer(now.UtcDateTime);
        if (_gachaKeyContainerPopup.IsShown) _gachaKeyContainerPopup.UpdateScheduledContainerTimer(now.UtcDateTime);
    }

    /// <summary>
    /// Only the backend forgets what was opened the last time; until then it would look sold out. Its clock may be a little behind: then it
    /// is asked again.
    /// </summary>
    private async Task BeginSale(IMetaData metaData)
    {
        _asksForSaleAt = metaData.MetaServerTime + TimeBetweenQuestions;
        await metaData.GetPlayerSnapshot(reloadFromServer: true);
        RefreshData(metaData);
    }

    /// <summary>
    /// Of the containers that are not sold now, only the next one is announced, and none while another one of that sort is sold.
    /// </summary>
    private void RefreshData(IMetaData metaData)
    {
        _gachaLines = [.. metaData.LatestPlayerSnapshot!.Gacha.Select(line => BlackMarketContainerViewData.Create(metaData, line)).Order()];
        var next = _gachaLines.Exists(line => line is { IsScheduled: true, IsActive: true }) ? null : _gachaLines
            .Where(line => line is { IsScheduled: true, ScheduleEntryDateRange: not null })
            .MinBy(line => line.ScheduleEntryDateRange!.Value.Start);
        _blackMarketWindow.SetContainers(_gachaLines.Where(line => line.IsActive || line == next));
        if (_gachaLines.Find(line => line.Kind == _gachaKeyContainerUpdater.Kind) is { } shown)
            _gachaKeyContainerUpdater.RefreshContainerData(shown);
    }
}
