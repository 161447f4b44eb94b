using Client.Kit;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The tab of a group of quests.</summary>
public sealed class QuestTabWidget : Component
{
    public TutorialFlagWidget Tutorial = null!;

    [Authored]
    private Button _button = null!;

    /// <summary>Both by the group's icon.</summary>
    [Authored]
    private SpriteStyleComponent _groupTypeStyle = null!;

    [Authored]
    private LocalizationStyleComponent _name = null!;

    /// <summary>0 at rest, 1 chosen.</summary>
    [Authored]
    private StateStyleComponent _look = null!;

    [Authored]
    private NotificationDot _notify = null!;

    public string QuestGroupId { get; private set; } = "";

    public void SetView(QuestTab group, bool selected, Action select)
    {
        QuestGroupId = group.Id;
        _button.Name = group.Icon + "QuestGroup";
        _groupTypeStyle.ApplyStyle(group.Icon);
        _name.ApplyStyle(group.Icon);
        _look.ApplyStyle(selected ? 1 : 0);
        _notify.Show(group.HasNews);
        _button.Chooses(selected, select);
    }
}

/// <summary>Lets the quests of another group appear.</summary>
public sealed class QuestTabsAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _completed = null!;

    [Authored]
    private Text _newQuests = null!;

    [Authored]
    private CanvasGroup _questsCanvas = null!;

    public void ChangeTab()
    {
        _questsCanvas.Alpha = _completed.Alpha = _newQuests.Alpha = 0;
        Restart(_sequence).Alpha(_questsCanvas, 1, 0.2f).With.Alpha(_completed, 0.75f, 0.2f).With.Alpha(_newQuests, 0.75f, 0.2f);
    }
}
