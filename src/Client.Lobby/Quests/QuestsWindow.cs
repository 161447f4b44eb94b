using Client.Kit;
using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Lobby;

/// <inheritdoc cref="IQuestsWindow"/>
public sealed class QuestsWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IUiPoolManager uiPoolManager, ITharnDb tharnDb)
    : BaseWindow<QuestsWidget>(
        prefabsProvider, uiRootProvider, "quests.prefab", true, uiPoolManager, "questblock.prefab", "questtab.prefab"), IQuestsWindow
{
    /// <summary>Those that are seen, but for the ones that are leaving.</summary>
    private readonly List<QuestBlockWidget> _rows = [];
    private CardList<QuestTabWidget> _tabs = null!;
    private string? _selectedGroup;
    private DateTimeOffset? _nextQuestsAt;

    public UIMessage<string, string> ClaimedQuestId { get; } = new();

    public UIMessage<string> SelectedGroup { get; } = new();

    public UIMessage<string> GotoQuestId { get; } = new();

    public UIMessage ToBattlePass { get; } = new();

    public bool NeedUpdateData { get; private set; }

    public void SetData(
        IReadOnlyList<QuestTab> tabs, string? selectedGroup, QuestGroupHeader header, IReadOnlyList<QuestRow> quests,
        ICommonTooltipPopup tooltipPopup)
    {
        var isSameGroup = selectedGroup == _selectedGroup;
        (_selectedGroup, NeedUpdateData) = (selectedGroup, false);
        _tabs.Show(tabs, (tab, data) => tab.SetView(data, data.Id == selectedGroup, () => SelectedGroup.Set(data.Id)));
        ShowHeader(header);
        if (!isSameGroup)
        {
            Clear();
            Widget.QuestTabsAnimation.ChangeTab();
        }

        ShowQuests(quests, tooltipPopup, isSameGroup);
        Widget.NoQuestsObject.Active = quests.Count == 0;
    }

    public void Update(DateTimeOffset metaTime)
    {
        if (_nextQuestsAt is { } next) Widget.NewQuestsTimer.Show(next - metaTime);
        foreach (var row in _rows) row.UpdateTimeLeft(metaTime);
        NeedUpdateData = _nextQuestsAt < metaTime || _rows.Exists(row => row.Quest.EndsAt < metaTime);
    }

    public void ShowTutorialFlag(TutorialFlag flag)
    {
        if (flag.Settings.Type is TutorialFlagType.SeasonReward or TutorialFlagType.PremiumSeasonReward) Widget.SeasonRewardTutorial.Show();
        if (flag.Settings.Type is not (TutorialFlagType.TutorQuest or TutorialFlagType.SeasonQuest)) return;
        if (_tabs.Shown.FirstOrDefault(tab => tab.QuestGroupId == flag.MetaSettings.QuestGroupId) is not { } tab) return;
        if (tab.QuestGroupId != _selectedGroup) tab.Tutorial.Show();
        else PointTo(_rows.Find(row => row.Quest.Id == flag.MetaSettings.QuestId));
    }

    public bool PointToReward()
    {
        var row = _rows.Where(row => row.Quest.CanCollect).MinBy(row => row.Transform.SiblingIndex);
        PointTo(row);
        return row is not null;
    }

    public void HideAllTutorialFlags()
    {
        foreach (var tab in _tabs.Shown) tab.Tutorial.Hide();
        foreach (var row in _rows) row.Tutorial.Hide();
        Widget.TutorialTooltip.Hide();
        Widget.SeasonRewardTutorial.Hide();
    }

    public override void Clear()
    {
        foreach (var row in _rows) row.Remove();
        _rows.Clear();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.ToBattlePass.Clicked.AddListener(ToBattlePass.Set);
        _tabs = new CardList<QuestTabWidget>(GetResourceById("questtab.prefab")!.GetComponent<QuestTabWidget>()!, Widget.TabsContent);
    }

    private void PointTo(QuestBlockWidget? row)
    {
        if (row is null) return;
        row.Tutorial.Show();
        Widget.TutorialTooltip.Show(row.Tutorial.Transform);
    }

    private void ShowHeader(QuestGroupHeader header)
    {
        Widget.ToBattlePass.SceneObject.Active = header.UnclaimedSeasonRewards is not null;
        Widget.RewardsCount.Show(header.UnclaimedSeasonRewards ?? 0);
        Widget.QuestsProgression.SceneObject.Active = header.Done is not null;
        if (header.Done is var (count, limit)) Widget.QuestsProgression.Localize("quests.done.counter", count, limit);
        _nextQuestsAt = header.NextQuestsAt;
        Widget.NewQuestsTimerRoot.Active = _nextQuestsAt is not null;
    }

    /// <summary>Quests that were there already stay where they are; others come and go before the player's eyes.</summary>
    private void ShowQuests(IReadOnlyList<QuestRow> quests, ICommonTooltipPopup tooltipPopup, bool isAnimated)
    {
        foreach (var row in _rows.FindAll(row => !quests.Any(row.IsOf)))
        {
            _rows.Remove(row);
            row.Close();
        }

        for (var index = 0; index < quests.Count; index++)
        {
            var (quest, row) = (quests[index], _rows.Find(row => row.IsOf(quests[index])));
            if (row is null)
            {
                row = GetResourceById("questblock.prefab")!.Instantiate(Widget.QuestContent).GetComponent<QuestBlockWidget>()!;
                _rows.Add(row);
                row.Rewards.Show(UIPoolManager!, tharnDb, quest.Rewards, tooltipPopup, Widget.TooltipOrientationSettings);
                row.Claim.Does(() => ClaimedQuestId.Set(quest.Id, quest.GroupId));
                row.Goto.Does(() => GotoQuestId.Set(quest.Id));
                if (isAnimated) row.Open();
            }

            row.SetView(quest, Widget.Settings.GetQuestSetting(quest.DbId)?.DescriptionKey ?? "");
            row.Transform.SiblingIndex = index;
        }
    }
}

/// <summary>The parts of <see cref="QuestsWindow"/>.</summary>
public sealed class QuestsWidget : Component
{
    public QuestsSettingsDb Settings = null!;
    public QuestTabsAnimation QuestTabsAnimation = null!;
    public SceneObject NoQuestsObject = null!;
    public SceneObject NewQuestsTimerRoot = null!;
    public Transform QuestContent = null!;
    public Transform TabsContent = null!;
    public Text QuestsProgression = null!;
    public TimerWidget NewQuestsTimer = null!;
    public Button ToBattlePass = null!;
    public NotificationDot RewardsCount = null!;
    public TutorialFlagWidget SeasonRewardTutorial = null!;

    /// <summary>Beside the pointer at a quest.</summary>
    public QuestTutorialTooltipWidget TutorialTooltip = null!;
    public WindowTooltipOrientationSettings TooltipOrientationSettings = null!;
}
