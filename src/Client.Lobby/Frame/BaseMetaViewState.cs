using Client.Analytics;
using Client.Screens;
using Client.Startup;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// Base of the places between two matches: the lobby itself, the creature room, quests, leagues. It keeps the bar along the top and the
/// popups that may open anywhere, runs the updaters that the place names with <see cref="Use{T}"/>, shows what is due one after the other,
/// and stays calm while the backend is out of reach.
/// </summary>
public abstract class BaseMetaViewState : BaseViewState, IViewStateSetter
{
    private readonly bool _cullsLobbyCamera;
    private readonly ReconnectionViewUpdater _reconnection;
    private readonly IProfile3DView? _stage;
    private readonly IPhotoMaker? _photoMaker;
    private readonly List<LobbyUpdater> _updaters = [];
    private readonly BusySpinner _spinner;
    private readonly RewardPopupUpdater _rewards;
    private readonly StoreUpdater? _store;
    private TharnPlayerSnapshot? _shownPlayer;
    private IApplicationModel? _model;
    private StoreTab? _shownTab;

    /// <summary>The frame in which the backend went out of reach, or a later one than any if the player has been asked since.</summary>
    private int? _unlinkedSince;

    /// <param name="viewArgs">The client's services.</param>
    /// <param name="hasUpBar">The bar along the top is shown, and what opens from it.</param>
    /// <param name="cullingLobbyCamera">The lobby's scene is not to be seen behind this place.</param>
    /// <param name="windowName">The text key of the place's name in the bar.</param>
    protected BaseMetaViewState(BaseViewStateArgs viewArgs, bool hasUpBar, bool cullingLobbyCamera, string windowName = "") : base(viewArgs)
    {
        _cullsLobbyCamera = cullingLobbyCamera;
        _stage = (IProfile3DView?)viewArgs.FindService(typeof(IProfile3DView));
        _photoMaker = (IPhotoMaker?)viewArgs.FindService(typeof(IPhotoMaker));
        Parts = new ViewParts(viewArgs, [this, PopupSequenceUpdater, new Place(StateId, windowName)]);
        // The store covers the place, but not the bar.
        if (hasUpBar) Parts.Add(viewArgs.WindowsStack.RegisterPopupForUsage<IStoreWindow>());
        // It stays where it is while the places behind it change.
        if (hasUpBar) Parts.Add(viewArgs.WindowsStack.RegisterPopupForUsage<IMetaUpBarWindow>(hideIfShown: false));
        _reconnection = Parts.Get<ReconnectionViewUpdater>();
        _spinner = Parts.Get<BusySpinner>();
        Use<DeletedAccountUpdater>();
        Use<ErrorDialogUpdater>();
        Use<MarketingUpdater>();
        _rewards = Use<RewardPopupUpdater>();
        Parts.Get<RewardContainer>();
        Use<AutoCraftUpdater>();
        Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<ICheatWindow>());
        Use<CheatsUpdater>();
        PopupSequenceUpdater.SetSequence([Parts.Get<RewardContainerSequenceElement>(), Parts.Get<AutoCraftSequenceElement>()]);
        if (!hasUpBar) return;
        Use<UpBarUpdater>();
        Use<LobbySettingsUpdater>();
        Use<InboxUpdater>();
        Use<VideoRewardUpdater>();
        Use<JokersUpdater>();
        Use<PurchaseUpdater>();
        Use<RegularGiftUpdater>();
        Use<StoreRandomUpdater>();
        Use<OffersUpdater>();
        _store = Use<StoreUpdater>();
        Use<PromoVideoUpdater>();
    }

    /// <summary>One of the popups that are due is on, so nothing else may open.</summary>
    public bool IsBusy => PopupSequenceUpdater.IsProcessing;

    /// <summary>What statistics call what is seen there now.</summary>
    protected virtual string ScreenName => StateId;

    /// <summary>What the place is made of.</summary>
    protected ViewParts Parts { get; }

    protected PopupSequenceUpdater PopupSequenceUpdater { get; } = new([]);

    /// <summary>
    /// Call it when <see cref="ScreenName"/> has changed. It holds for popups too: once they are closed, touches count for it.
    /// </summary>
    protected void NameScreen()
    {
        UiAnalyticsService.SetScreenName(ScreenName);
        if (_shownTab is null) Parts.TrackHeatmap(ScreenName);
    }

    /// <summary>Runs an updater for as long as the place is open. They act in the order in which they are named.</summary>
    protected T Use<T>() where T : LobbyUpdater
    {
        var updater = Parts.Get<T>();
        if (!_updaters.Contains(updater)) _updaters.Add(updater);
        return updater;
    }

    protected sealed override void OnEnterDerived(IApplicationModel applicationModel)
    {
        _model = applicationModel;
        _spinner.Answered += ShowWhatIsDue;
        foreach (var updater in _updaters) updater.Enter(applicationModel);
        OnEnterMetaDerived(applicationModel);
        if (_cullsLobbyCamera) ViewArgs.Lobby3DView?.TurnCameraOff();
        else ViewArgs.Lobby3DView?.TurnCameraOn();
        TakePlayer(applicationModel.MetaData);
        Parts.TrackHeatmap(ScreenName);
        // The place is seen in this very frame: without this it would stand there empty, and bright below the popup that is due.
        if (IsLinked(applicationModel)) PopupSequenceUpdater.Update(applicationModel);
        OnPostModelUpdateDerived(applicationModel);
    }

    protected sealed override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (applicationModel.State == ApplicationState.VersionIsObsolete)
        {
            SetNewState(ViewArgs.ViewStateFactory.CreateMetaConnectingViewState());
            return;
        }

        _stage?.Update();
        _photoMaker?.ProcessPhotos();
        TakePlayer(applicationModel.MetaData);
        if (!IsLinked(applicationModel))
        {
            _unlinkedSince = _reconnection.Asks ? int.MaxValue : _unlinkedSince ?? Runtime.Current.Clock.Frame;
            OnPressedWhileConnecting();
            return;
        }

        // What he pressed before he was told to wait for a moment happens now.
        if (_unlinkedSince is { } since) FrameMessage.RepeatLast(since);
        _unlinkedSince = null;

        PopupSequenceUpdater.Update(applicationModel);
        var wasRewarded = _rewards.IsShown;
        foreach (var updater in _updaters)
        {
            if (updater.Act(modelOperations, applicationModel)) return;
        }

        if (wasRewarded && !_rewards.IsShown) ShowWhatIsDue();

        OnPreModelUpdateMetaDerived(modelOperations, applicationModel);
    }

    protected sealed override void OnPostModelUpdateDerived(IApplicationModel applicationModel)
    {
        if (!_reconnection.IsConnected(applicationModel, ViewArgs.Time!.UnscaledDeltaTime)) return;
        if (applicationModel.MetaData is not { LatestPlayerSnapshot: not null } metaData) return;
        foreach (var updater in _updaters) updater.Show(metaData);
        TrackStore();
        OnPostModelUpdateMetaDerived(applicationModel);
    }

    protected sealed override void OnExitDerived()
    {
        _spinner.Answered -= ShowWhatIsDue;
        foreach (var updater in _updaters) updater.Exit();
        WindowActionsStack.ClearAll();
        OnExitMetaDerived();
        // Whatever has opened it may still have been shown, and it would stand in the next place, even on a battlefield.
        if (_stage is { State: Profile3DState.Activated }) _stage.DisableView();
    }

    /// <summary>The place's screens are ready and shown.</summary>
    protected virtual void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
    }

    /// <summary>Each frame before the model's step, unless an updater has acted already or the backend is out of reach.</summary>
    protected virtual void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
    }

    /// <summary>In place of the above while the backend is out of reach: what the player wants now can only be noted.</summary>
    protected virtual void OnPressedWhileConnecting()
    {
    }

    /// <summary>Each frame after the model's step, while the backend can be reached.</summary>
    protected virtual void OnPostModelUpdateMetaDerived(IApplicationModel applicationModel)
    {
    }

    protected virtual void OnExitMetaDerived()
    {
    }

    /// <summary>The player's data is not the one that is shown.</summary>
    protected virtual void OnPlayerChanged(IMetaData metaData)
    {
    }

    private static bool IsLinked(IApplicationModel model) =>
        model.State is not (ApplicationState.ConnectingToMeta or ApplicationState.Disposed);

    /// <summary>What follows a popup takes its place at once: in the next frame the place would flash up between the two.</summary>
    private void ShowWhatIsDue()
    {
        if (_unlinkedSince is null) PopupSequenceUpdater.Update(_model!);
    }

    /// <summary>Each of the store's tabs counts as a place of its own.</summary>
    private void TrackStore()
    {
        if (_store is null || _store.ShownTab == _shownTab) return;
        _shownTab = _store.ShownTab;
        Parts.TrackHeatmap(_shownTab?.ToString() ?? ScreenName);
    }

    private void TakePlayer(IMetaData? metaData)
    {
        if (metaData?.LatestPlayerSnapshot is not { } player || player == _shownPlayer) return;
        _shownPlayer = player;
        foreach (var updater in _updaters) updater.TakePlayer(metaData);
        OnPlayerChanged(metaData);
    }
}

/// <summary>Tells updaters where they run.</summary>
/// <param name="StateId">Also the name for analytics.</param>
/// <param name="NameKey">The text key of its name; empty for the lobby itself.</param>
public sealed record Place(string StateId, string NameKey)
{
    /// <summary>A creature is to be seen there all the time.</summary>
    public bool HasStage => StateId == ProfileViewState.Id;
}
