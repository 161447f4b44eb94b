using Client.Purchases;
using Client.Screens;
using Client.View;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The season: its two rows of rewards, which the player collects here, and the way to its next level.</summary>
public sealed class BattlePassViewState : BaseMetaViewState
{
    private static readonly TimeSpan TimeBetweenQuestions = TimeSpan.FromSeconds(10);

    private readonly IBattlePassWindow _battlePassWindow;
    private readonly IBattlePassInfoPopup _battlePassInfoPopup;
    private readonly IBattlePassLevelUpPopup _battlePassLevelUpPopup;
    private readonly BattlePassUpdater _battlePassUpdater;
    private readonly StoreUpdater _store;
    private readonly BusySpinner _spinner;
    private readonly Refusals _refusals;
    private readonly RewardPopupUpdater _rewards;
    private readonly BattlePassTutorialUpdater _tutorial;
    private bool _forceUpdate = true;
    private bool? _isBattlePassActive;
    private bool? _isBattlePassPurchased;
    private bool _isBattlePassSold;
    private bool _isLastLevelPurchased;
    private DateTimeOffset _asksForSeasonAt;

    public BattlePassViewState(BaseViewStateArgs viewArgs)
        : base(viewArgs, hasUpBar: true, cullingLobbyCamera: true, "battlepass.season.header.simple")
    {
        _battlePassWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<IBattlePassWindow>());
        _battlePassInfoPopup = Parts.Get<IBattlePassInfoPopup>();
        _battlePassLevelUpPopup = Parts.Get<IBattlePassLevelUpPopup>();
        _battlePassUpdater = Use<BattlePassUpdater>();
        _store = Parts.Get<StoreUpdater>();
        _spinner = Parts.Get<BusySpinner>();
        _refusals = Parts.Get<Refusals>();
        _rewards = Parts.Get<RewardPopupUpdater>();
        _store.Below = _battlePassWindow;
        _tutorial = Use<BattlePassTutorialUpdater>();
    }

    public override string StateId => "bp_screen";

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel) =>
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));

    protected override void OnPlayerChanged(IMetaData metaData) => _forceUpdate = true;

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (applicationModel.MetaData is not { } metaData) return;
        if (_battlePassWindow.Info.TryGet())
        {
            _battlePassInfoPopup.Show();
        }
        else if (_battlePassInfoPopup.Close.TryGet())
        {
            _battlePassInfoPopup.Hide();
        }
        else if (_battlePassWindow.ClaimLevel.TryGet(out var line, out var level))
        {
            CollectBattlePassReward(metaData, line, level);
        }
        else if (_battlePassWindow.ClaimLine.TryGet(out line))
        {
            CollectBattlePassReward(metaData, line, null);
        }
        else if (_battlePassWindow.BuyBattlePass.TryGet())
        {
            if (FindActive(metaData) is not { } pass) return;
            (ViewArgs.FindService(typeof(IPaymentFunnel)) as IPaymentFunnel)?.SendOpenEvent("bp_button", StateId);
            _battlePassUpdater.Offer(metaData, pass.SeasonDescription, hasJustBegun: false);
        }
        else if (_battlePassWindow.BuyLevel.TryGet())
        {
            _battlePassLevelUpPopup.Show();
        }
        else if (_battlePassLevelUpPopup.BuyLevel.TryGet())
        {
            BuyLevel(metaData);
        }
        else if (_battlePassLevelUpPopup.BuyCurrency.TryGet())
        {
            _battlePassLevelUpPopup.Hide();
            _store.ShowAmber("bp_level");
        }
        else if (_battlePassLevelUpPopup.Close.TryGet())
        {
            _battlePassLevelUpPopup.Hide();
        }
        else if (_battlePassWindow.ToQuests.TryGet())
        {
            SetNewState(new QuestsViewState(ViewArgs, metaData.GetBattlePassQuestGroup()));
        }
    }

    protected override void OnPostModelUpdateMetaDerived(IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        if (!metaData.Catalog.BattlepassConfig.Enabled) return;
        var pass = metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.GetOrElse(null);
        if (pass is null || metaData.MetaServerTime < pass.SeasonDescription.StartAt)
        {
            if (_forceUpdate && ViewArgs.PrefsDataProvider?.AccountData?.LastBattlePassSeasonData is { } last)
                _battlePassWindow.SetSeasonEnds(last.IsPurchased, last.SeasonDbId, last.Number, last.PassedLevel, last.MaxLevel);
            _forceUpdate = false;
            return;
        }

        var isActive = pass.IsActive(metaData.MetaServerTime);
        if (isActive)
        {
            _battlePassWindow.UpdateTimer(pass.SeasonDescription.EndAt - metaData.MetaServerTime);
            // It is lost with its season.
            if (_isBattlePassPurchased is false && pass.Purchased) _battlePassWindow.OnPurchase();
            _isBattlePassPurchased = pass.Purchased;
            var isSold = _battlePassUpdater.CanOffer(pass.SeasonDescription);
            _forceUpdate |= isSold != _isBattlePassSold;
            _isBattlePassSold = isSold;
        }

        if (!isActive) AskForNextSeason(metaData, pass);
        if (_isBattlePassActive == isActive && !_forceUpdate) return;
        if (_isBattlePassActive is true && !isActive) _battlePassLevelUpPopup.Hide();
        (_isBattlePassActive, _forceUpdate) = (isActive, false);
        if (isActive) ShowSeason(metaData, pass);
        else ShowEnd(pass);
        _tutorial.RefreshView();
    }

    /// <summary>
    /// When another one has begun, only the backend leads the player into it. Its clock may be a little behind: then it is asked again.
    /// </summary>
    private void AskForNextSeason(IMetaData metaData, Battlepass over)
    {
        var next = metaData.Catalog.BattlepassConfig.FindCurrentActiveSeason(metaData.MetaServerTime).Map(season => season.Id)
            .GetOrElse(over.SeasonId);
        if (next == over.SeasonId || metaData.MetaServerTime < _asksForSeasonAt) return;
        _asksForSeasonAt = metaData.MetaServerTime + TimeBetweenQuestions;
        _ = metaData.GetPlayerSnapshot(reloadFromServer: true);
    }

    private static Battlepass? FindActive(IMetaData metaData) =>
        metaData.BattlePassIsActive ? metaData.LatestPlayerSnapshot!.BattlepassManager.Battlepass.Value : null;

    /// <param name="level">Null for all that waits in the row.</param>
    private void CollectBattlePassReward(IMetaData metaData, BattlepassLineKind line, int? level)
    {
        if (FindActive(metaData) is not { } pass) return;
        var visitor = new OfferRewardsParser(metaData);
        var description = pass.SeasonDescription.Levels.FirstOrDefault(one => one.Level == level);
        if (level is not null && description is null) return;
        // Afterwards nothing tells any more what waited there.
        var rewards = description is not null
            ? BattlePassRewardHelper.FillRewardsByLevel(visitor, description, line)
            : RewardsMerger.Merge(BattlePassRewardHelper.FillRewardsByLine(visitor, pass, line, pass.Level.GetOrElse(0)));
        _spinner.Run(async () =>
        {
            var response = await (level is { } one ? metaData.CollectBattlePassReward(line, one) : metaData.CollectBattlePassReward(line));
            if (_refusals.IsDone(response, isFree: true))
                _rewards.ShowNewItems(rewards, RewardCollection.Congratulation, RewardCollection.YourReward, disable3dViewOnClose: true);
        });
    }

    private void BuyLevel(IMetaData metaData) => _spinner.Run(async () =>
    {
        var response = await metaData.BuyBattlePassLevel();
        _battlePassLevelUpPopup.Hide();
        if (_refusals.IsDone(response)) _isLastLevelPurchased = _forceUpdate = true;
    });

    private void ShowSeason(IMetaData metaData, Battlepass pass)
    {
        var (season, level, now) = (pass.SeasonDescription, pass.Level.GetOrElse(0), metaData.MetaServerTime);
        var (quests, notifications) = (metaData.GetBattlePassQuestGroup(), Parts.Get<INotifyHelper>().QuestsNotifications);
        pass.GetBattlePassPointsInCurrentLevel(out var points, out var maxPoints);
        _battlePassWindow.SetSeasonProgress(
            season.DbId.GetOrElse(0), season.Number, points, maxPoints, level, season.Levels.Max(one => one.Level));
        _battlePassWindow.SetQuestData(
            metaData.Catalog.QuestConfig.Enabled, quests?.Quests.Count ?? 0,
            notifications.HasNotClaimedQuestsInGroup(quests, true) || notifications.HasNewGroupTimerInGroup(quests, true, now));
        var visitor = new OfferRewardsParser(metaData);
        _battlePassWindow.SetRewardsByLevel(
            season.Levels.ToDictionary(
                one => one.Level,
                one => new BattlePassLevelReward(
                    Read(visitor, pass, one, BattlepassLineKind.Premium), Read(visitor, pass, one, BattlepassLineKind.Regular))),
            Math.Max(level, 1), pass.Purchased, _isBattlePassSold, _isLastLevelPurchased, Parts.Get<ICommonTooltipPopup>());
        _isLastLevelPurchased = false;
        pass.CalculatePointsAndPriceForLevelUp(out var missingPoints, out var levelPrice);
        var price = PriceData.FromMoney(metaData.LatestPlayerSnapshot!.Wallet, levelPrice);
        _battlePassWindow.SetLevelPurchaseData(price, level + 1);
        if (price is { } known) _battlePassLevelUpPopup.SetData(level + 1, missingPoints, known);
    }

    private void ShowEnd(Battlepass pass)
    {
        var season = pass.SeasonDescription;
        _battlePassWindow.SetSeasonEnds(
            pass.Purchased, season.DbId.GetOrElse(0), season.Number, pass.Level.GetOrElse(0), season.Levels.Max(level => level.Level));
    }

    private BattlePassLevelRewardData Read(
        OfferRewardsParser visitor, Battlepass pass, BattlepassLevelDescription level, BattlepassLineKind line)
    {
        var (isReached, isOpen) = (level.Level <= pass.Level.GetOrElse(0), line == BattlepassLineKind.Regular || pass.Purchased);
        var state = (level.Rewards.ContainsKey(line), isReached) switch
        {
            (false, false) => BattlePassRewardContainerState.NoRewardsLocked,
            (false, true) => BattlePassRewardContainerState.NoRewardsUnlocked,
            (true, false) => BattlePassRewardContainerState.Locked,
            _ when pass.CollectedLevels[line].Contains(level.Level) => BattlePassRewardContainerState.Claimed,
            _ when isOpen => BattlePassRewardContainerState.Claim,
            _ => _isBattlePassSold ? BattlePassRewardContainerState.NotBought : BattlePassRewardContainerState.Locked,
        };
        return new BattlePassLevelRewardData(BattlePassRewardHelper.FillRewardsByLevel(visitor, level, line), state);
    }
}
