using Client.Kit;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A quest: what it asks for, how far the player is, and what it pays.</summary>
public sealed class QuestBlockWidget : Component
{
    public Button Claim = null!;
    public Button Goto = null!;
    public TutorialFlagWidget Tutorial = null!;

    [Authored]
    private QuestAnimation _animation = null!;

    [Authored]
    private Text _questText = null!;

    [Authored]
    private Text _questCountText = null!;

    [Authored]
    private Slider _progress = null!;

    [Authored]
    private TimerWidget _timer = null!;

    /// <summary>To collect, to follow, with a countdown, in progress.</summary>
    [Authored]
    private StateStyleComponent _state = null!;

    /// <summary>By the name of a rarity, or "Completed".</summary>
    [Authored]
    private ColorStyleComponent _rarity = null!;

    [Authored]
    private NotificationDot _newQuestNotification = null!;

    [Authored]
    private Transform _rewards = null!;

    public QuestRow Quest { get; private set; } = null!;

    public RewardRow Rewards => field ??= new RewardRow(_rewards);

    public bool IsOf(QuestRow quest) => (quest.Id, quest.ActivatedAt) == (Quest.Id, Quest.ActivatedAt);

    public void SetView(QuestRow quest, string descriptionKey)
    {
        Quest = quest;
        _questText.LocalizeChosen(descriptionKey, NumericFormatExtension.Format(quest.Target));
        _questCountText.Localize("quests.counter", NumericFormatExtension.Format(quest.Value), NumericFormatExtension.Format(quest.Target));
        _progress.Value = (float)quest.Value / Math.Max(quest.Target, 1);
        _newQuestNotification.Show(quest.IsNew);
        _rarity.ApplyStyle(quest.CanCollect ? "Completed" : quest.Rarity);
        _state.ApplyStyle(quest switch { { CanCollect: true } => 0, { HasLink: true } => 1, { EndsAt: not null } => 2, _ => 3 });
    }

    public void UpdateTimeLeft(DateTimeOffset metaTime)
    {
        if (Quest.EndsAt is { } end) _timer.Show(end - metaTime);
    }

    public void Open() => _animation.Enable();

    /// <summary>Shrinks out of the list, and ends then.</summary>
    public void Close()
    {
        Claim.Clicked.RemoveAllListeners();
        Goto.Clicked.RemoveAllListeners();
        _animation.Hide(Remove);
    }

    public void Remove()
    {
        if (SceneObject.IsDestroyed) return;
        Rewards.Clear();
        SceneObject.Destroy();
    }
}

/// <summary>A quest grows into the list and shrinks out of it.</summary>
public sealed class QuestAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    /// <summary>When it is open.</summary>
    [Authored]
    private float _height = 88;

    public void Enable()
    {
        _rect.SizeDelta = _rect.SizeDelta with { Y = 0 };
        _canvasGroup.Alpha = 0;
        Begin().Size(_rect, _rect.SizeDelta with { Y = _height }, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_canvasGroup, 1, 0.3f);
    }

    public void Hide(Action hidden) => Begin()
        .Size(_rect, _rect.SizeDelta with { Y = 0 }, 0.3f).Ease(EaseKind.InQuad).With.Alpha(_canvasGroup, 0, 0.2f).Call(hidden);

    /// <summary>The others make room for it, and close up.</summary>
    private Sequence Begin() => Restart(_sequence).OnUpdate(_rect, static rect => Runtime.Current.Layout.Mark(rect));
}
