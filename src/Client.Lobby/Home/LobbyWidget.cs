using System.Numerics;
using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="LobbyWindow"/>, and how they come into the picture.</summary>
public sealed class LobbyWidget : UiAnimation
{
    private const float DelayBehindCreature = 4;

    private readonly SequenceSlot _sequence = new();

    public PlayButtonWidget PlayWidget = null!;
    public Button Tutorial = null!;
    public Button Feedback = null!;
    public Button Help = null!;
    public Button Quests = null!;

    /// <summary>Behind everything else, where the team stands.</summary>
    public Button Court = null!;

    /// <summary>To the black market.</summary>
    public Button Dna = null!;
    public Button StoreButton = null!;

    public Image TutorialNotify = null!;
    public SceneObject FeedbackTooltip = null!;
    public SceneObject DnaTooltip = null!;
    public Text DnaTooltipText = null!;
    public SceneObject QuestsTooltip = null!;
    public SceneObject StoreNotification = null!;
    public SceneObject SupportNotification = null!;
    public SceneObject DnaNotification = null!;
    public SceneObject QuestsNotification = null!;

    /// <summary>0 for new quests, 1 for rewards that wait.</summary>
    public ColorStyleComponent QuestColorNotify = null!;

    public BattleChestWidget BattleGiftWidget = null!;
    public LobbyBannersWidget LobbyBannersWidget = null!;
    public BattlePassLobbyWidget BattlePassLobbyWidget = null!;
    public SlotsWidget SlotsWidget = null!;
    public ProfileMessageWidget MessageWidget = null!;

    public TutorialButtonWidget PlayTutorialFlag = null!;

    /// <summary>For the first time, with words. Later they would cover the way to friends.</summary>
    public TutorialButtonWidget FirstBattleTutorialFlag = null!;
    public TutorialButtonWidget BattleChestTutorialFlag = null!;
    public TutorialButtonWidget DailyGiftTutorialFlag = null!;
    public TutorialButtonWidget AdGiftTutorialFlag = null!;
    public TutorialButtonWidget GachaTutorialFlag = null!;
    public TutorialButtonWidget TutorQuestFlag = null!;
    public TutorialButtonWidget SeasonRewardTutorial = null!;

    /// <summary>They slide in one after another. Layouts leave them alone.</summary>
    [Authored]
    private RectTransform[] _sideButtons = [];

    [Authored]
    private CanvasGroup[] _sideButtonGroups = [];

    [Authored]
    private RectTransform _playButton = null!;

    [Authored]
    private CanvasGroup _screen = null!;

    /// <summary>How far the side buttons slide.</summary>
    [Authored]
    private float _delta = 54;

    /// <param name="isDelayed">A creature walks in first.</param>
    public void Open(bool isDelayed)
    {
        var wait = isDelayed ? DelayBehindCreature : 0;
        (_screen.Alpha, _screen.Interactable, _playButton.LocalScale) = (0, false, Vector3.Zero);
        var sequence = Restart(_sequence).Wait(wait).Call(this, static self => self._screen.Interactable = true)
            .Scale(_playButton, 1, 0.3f).Ease(EaseKind.OutBack).With.Alpha(_screen, 1, 0.3f);
        for (var index = 0; index < _sideButtons.Length; index++)
        {
            var (rect, group) = (_sideButtons[index], _sideButtonGroups[index]);
            (rect.AnchoredPosition, group.Alpha) = (rect.AnchoredPosition with { X = -_delta }, 0);
            sequence.At(wait + (0.05f * index)).X(rect, 0, 0.15f).Ease(EaseKind.OutQuad).With.Alpha(group, 1, 0.15f);
        }
    }
}
