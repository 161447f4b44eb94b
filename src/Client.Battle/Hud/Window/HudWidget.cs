using Client.Texts;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The parts of the battle's HUD; <see cref="HudWindow"/> fills them.</summary>
public sealed class HudWidget : UiAnimation
{
    private const float Away = 256;

    /// <summary>"x3", and nothing for 0.</summary>
    private const string TimesFormat = "x0;;''";

    private readonly SequenceSlot _killAssistSequence = new();

    public Color AllyColor = Color.Blue;
    public Color EnemyColor = Color.Red;
    public Color NeutralColor = Color.White;
    public Color AllyBGColor = Color.Blue;
    public Color EnemyBGColor = Color.Red;
    public BattleInfoBarWidget BattleInfoBarWidget = null!;
    public CaptureWidget CaptureWidget = null!;
    public HealthBarWidget HealthBarWidget = null!;

    /// <summary>The template of one status icon.</summary>
    public StatusEffectWidget BuffPrefab = null!;
    public WeakSpotIndicatorWidget WeakSpotIndicatorWidget = null!;
    public CrosshairWidget CrosshairWidget = null!;

    /// <summary>Shown while the creature is faster than usual.</summary>
    public Image AbilityCast = null!;
    public HitmarkersWidget HitmarkersWidget = null!;
    public CantDamageAnAllyWidget CantDamageAnAllyWidget = null!;
    public BadConnectionWidget BadConnectionWidget = null!;
    public BattleHudDb BattleHudDb = null!;
    public SniperCrosshairWidget SniperCrosshair = null!;
    public ArtilleryCrosshairAnimation ArtilleryCrosshair = null!;
    public MatchEndMessageWidget MatchEndMessage = null!;
    public PointsIndicatorControllerWidget PointsIndicatorControllerWidget = null!;
    public DistanceWidget DistanceWidget = null!;
    public RageWidget RageWidget = null!;
    public SceneObject MarkWidget = null!;
    public VignetteWidget VignetteWidget = null!;

    /// <summary>The template of a tower in the row under the score.</summary>
    public MinimapControlPointWidget TowerPrefab = null!;

    [Authored]
    private Text _killAssistText = null!;

    [Authored]
    private CanvasGroup _killAssistGroup = null!;

    private LocalizedText _killAssistWords = null!;

    /// <summary>A line about what the player has just done.</summary>
    /// <param name="key">Of a text with a place for the count.</param>
    /// <param name="count">Shown as "x3" from 1 on.</param>
    public void KillAssistPlay(string key, int count)
    {
        var rect = _killAssistText.Rect!;
        rect.AnchoredPosition = rect.AnchoredPosition with { X = -Away };
        _killAssistGroup.Alpha = 0;
        _killAssistWords.SetNumber(key, count, TimesFormat);
        _killAssistGroup.SceneObject.Active = true;
        Restart(_killAssistSequence)
            .X(rect, -50, 0.2f).Ease(EaseKind.OutQuad).With.Alpha(_killAssistGroup, 1, 0.2f)
            .X(rect, 50, 3)
            .X(rect, Away, 0.2f).Ease(EaseKind.InQuad).With.Alpha(_killAssistGroup, 0, 0.2f)
            .Hide(_killAssistGroup.SceneObject);
    }

    protected override void OnCreated() => _killAssistWords = _killAssistText.Localized();
}
