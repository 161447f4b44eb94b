using Client.Screens;
using Client.View;
using Engine;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The player's quests: he collects what the finished ones pay.</summary>
public sealed class QuestsViewState : BaseMetaViewState
{
    private const double MaxFrequencySnapshotUpdate = 1;

    private readonly IQuestsWindow _questsWindow;
    private readonly IBattlePassTechPopup _battlePassTechPopup;
    private readonly BusySpinner _spinner;
    private readonly Refusals _refusals;
    private readonly RewardPopupUpdater _rewards;
    private readonly QuestsNotifications _notifications;
    private readonly QuestTutorialUpdater _tutorial;
    private readonly Dictionary<string, QuestGroup> _viewedGroups = [];
    private string? _currentGroup;
    private string _currentIcon = "Empty";
    private double _lastSnapshotUpdateTime = double.NegativeInfinity;

    /// <summary>By the backend's clock, when it was asked what it has last answered.</summary>
    private DateTimeOffset? _askedAt;
    private int? _battlePassLevel;
    private bool? _seasonIsActive;
    private bool _needsFill = true;

    /// <param name="questGroup">Where it opens; null for the first one with a reward to collect, or else the first.</param>
    public QuestsViewState(BaseViewStateArgs viewArgs, QuestGroup? questGroup = null)
        : base(viewArgs, hasUpBar: true, cullingLobbyCamera: true, "quests.header")
    {
        _questsWindow = Parts.Add(viewArgs.WindowsStack.RegisterWindowForUsage<IQuestsWindow>());
        _battlePassTechPopup = Parts.Get<IBattlePassTechPopup>();
        _spinner = Parts.Get<BusySpinner>();
        _refusals = Parts.Get<Refusals>();
        _rewards = Parts.Get<RewardPopupUpdater>();
        _notifications = Parts.Get<INotifyHelper>().QuestsNotifications;
        _currentGroup = questGroup?.Id.Value;
        Parts.Get<StoreUpdater>().Below = _questsWindow;
        Use<BattlePassUpdater>();
        _tutorial = Use<QuestTutorialUpdater>();
    }

    public override string StateId => "QuestTab|" + _currentIcon;

    private double Now => ViewArgs.Time!.UnscaledTime;

    protected override void OnEnterMetaDerived(IApplicationModel applicationModel)
    {
        WindowActionsStack.AddAction(() => SetNewState(ViewArgs.ViewStateFactory.CreateLobbyViewState()));
        UpdateSnapshot(applicationModel.MetaData!);
    }

    protected override void OnPlayerChanged(IMetaData metaData) => _needsFill = true;

    protected override void OnPreModelUpdateMetaDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (applicationModel.MetaData is not { } metaData) return;
        if (_questsWindow.ClaimedQuestId.TryGet(out var questId, out _)) ClaimQuestReward(metaData, questId);
        if (_questsWindow.GotoQuestId.TryGet(out questId)) GotoUrlRedirection(metaData, questId);
        if (_questsWindow.SelectedGroup.TryGet(out var group)) (_currentGroup, _needsFill) = (group, true);
        if (_questsWindow.ToBattlePass.TryGet() || _battlePassTechPopup.ToBattlePass.TryGet())
            SetNewState(new BattlePassViewState(ViewArgs));
        else if (_battlePassTechPopup.Close.TryGet()) _battlePassTechPopup.Hide();
    }

    protected override void OnPostModelUpdateMetaDerived(IApplicationModel applicationModel)
    {
        var metaData = applicationModel.MetaData!;
        // The quests change only after the player has seen what he got for them.
        if (_spinner.IsBusy || _rewards.IsShown) return;
        if (_needsFill || _seasonIsActive != metaData.BattlePassIsActive) SetWindowView(metaData);
        _questsWindow.Update(metaData.MetaServerTime);
        if (_questsWindow.NeedUpdateData) UpdateSnapshot(metaData);
    }

    protected override void OnExitMetaDerived()
    {
        foreach (var group in _viewedGroups.Values) _notifications.MarkQuestsAsViewed(group);
        _notifications.Save();
    }

    /// <summary>The backend ends quests and begins new ones.</summary>
    private async void UpdateSnapshot(IMetaData metaData)
    {
        if (_spinner.IsBusy || Now < _lastSnapshotUpdateTime + MaxFrequencySnapshotUpdate) return;
        var askedAt = metaData.MetaServerTime;
        _lastSnapshotUpdateTime = Now;
        Send("update_snapshot_step", "start");
        var response = await metaData.GetPlayerSnapshot(reloadFromServer: true);
        Send("update_snapshot_step", response.IsSuccess ? "finish" : "error");
        if (response.IsSuccess) _askedAt = askedAt;
        _needsFill = true;
    }

    private void ClaimQuestReward(IMetaData metaData, string questId) => Request(metaData, questId, async quest =>
    {
        Send("claim_quest_reward", "start");
        // Its points may bring him to the season's last level, where they would count for nothing.
        var parser = new OfferRewardsParser(metaData);
        var rewards = quest.Blueprint.Content.Parts.Select(part => part.Accept(parser)).OfType<BaseRewardContent>().ToList();
        var response = await metaData.ReceiveQuestReward(questId);
        Send("claim_quest_reward", response.IsSuccess ? "success" : "error", questId, isUrgent: !response.IsSuccess);
        if (!_refusals.IsDone(response, isFree: true)) return;
        _rewards.ShowNewItems(rewards, RewardCollection.Congratulation, RewardCollection.YourReward, disable3dViewOnClose: true);
    });

    private void GotoUrlRedirection(IMetaData metaData, string questId) => Request(metaData, questId, async quest =>
    {
        if (quest.Blueprint.UrlRedirection.TryGetValue(out var link)
            && _refusals.IsDone(await metaData.OpenQuestUrl(questId), isFree: true))
        {
            Runtime.Current.OpenAddress(link);
        }
    });

    /// <summary>One at a time, so that nothing is asked for twice.</summary>
    private void Request(IMetaData metaData, string questId, Func<Quest, Task> request)
    {
        if (!metaData.LatestPlayerSnapshot!.Quests.FindQuest(Nexarch.Domain.Model.Items.ItemBlueprintId.ValueOf(questId))
            .TryGetValue(out var quest))
        {
            Log.Error($"Can't find quest with id {questId}");
            return;
        }

        _needsFill = true;
        _spinner.Run(() => request(quest));
    }

    private void SetWindowView(IMetaData metaData)
    {
        var (player, now, isActive) = (metaData.LatestPlayerSnapshot!, metaData.MetaServerTime, metaData.BattlePassIsActive);
        (_needsFill, _seasonIsActive) = (false, isActive);
        var pass = metaData.Catalog.BattlepassConfig.Enabled ? player.BattlepassManager.Battlepass.GetOrElse(null) : null;
        ShowSeasonLevel(pass, isActive);
        var groups = player.Quests.QuestGroups.Where(group => group.CanShow(isActive)).OrderBy(group => group.Blueprint.SortOrder).ToList();
        var shown = groups.Find(group => group.Id.Value == _currentGroup)
            ?? groups.Find(group => _notifications.HasNotClaimedQuestsInGroup(group, isActive)) ?? groups.FirstOrDefault();
        (_currentGroup, _currentIcon) = (shown?.Id.Value, shown?.Blueprint.Icon ?? "Empty");
        NameScreen();
        if (shown is not null) _viewedGroups[shown.Id.Value] = shown;
        _notifications.MarkGroupAsViewed(shown, now);
        var parser = new OfferRewardsParser(metaData);
        _questsWindow.SetData(
            [
                .. groups.Select(group => new QuestTab(
                    group.Id.Value, group.Blueprint.Icon,
                    _notifications.HasNotClaimedQuestsInGroup(group, isActive)
                        || _notifications.HasNewGroupTimerInGroup(group, isActive, now))),
            ],
            _currentGroup,
            shown is null
                ? new QuestGroupHeader(null, null, null)
                : QuestGroupHeader.Create(shown, now, _askedAt, pass?.UncollectedRewardsCount ?? 0),
            [
                .. (shown?.Quests ?? []).OrderBy(quest => quest.Blueprint.UiOrder)
                    .Select(quest => QuestRow.Create(quest, now, _notifications.IsNewQuest(quest), parser)),
            ],
            Parts.Get<ICommonTooltipPopup>());
        _tutorial.UpdateFlagsAndShowHighestPriorityFlag(metaData);
    }

    /// <summary>A quest may have raised it.</summary>
    private void ShowSeasonLevel(Battlepass? pass, bool isActive)
    {
        var level = pass?.Level.GetOrElse(0) ?? 0;
        if (isActive && _battlePassLevel is { } before && before < level)
        {
            _battlePassTechPopup.SetBattlePassLevelUp(pass!.Purchased, level);
            _battlePassTechPopup.Show();
        }

        _battlePassLevel = level;
    }

    private void Send(string step, string value, string? questId = null, bool isUrgent = false)
    {
        var parameters = new Dictionary<string, object> { [step] = value };
        if (questId is not null) parameters["quest_id"] = questId;
        ViewArgs.AnalyticsService?.SendEvent("quests_window", parameters, flush: isUrgent);
    }
}
