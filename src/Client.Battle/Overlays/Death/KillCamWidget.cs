using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>What a dead player sees: whom the camera follows, and how long until the next creature may go.</summary>
public sealed class KillCamWidget : UiAnimation
{
    private const float Fade = 0.2f;

    private readonly SequenceSlot _sequenceKillCam = new();
    private readonly SequenceSlot _sequenceForceQuit = new();

    /// <summary>Follows somebody else.</summary>
    public Button NextPlayer = null!;

    /// <summary>Leads to the choice of the next creature.</summary>
    public Button Close = null!;

    public Button LeaveGame = null!;
    public BattleInfoBarWidget BattleInfoBarWidget = null!;
    public SpawnButtonAnimation ButtonAnimation = null!;
    public CameraControlButton? CameraControlWidget;
    public SceneObject? LeaveInfoTooltip;
    public Text PlayerName = null!;
    public Image PlayerLeague = null!;
    public Text TharnName = null!;
    public Image? TharnIcon;
    public Text Power = null!;
    public Text Kills = null!;
    public Text Deaths = null!;
    public Text Assists = null!;
    public Text PlayerLevel = null!;

    /// <summary>0 for an enemy, 1 for a friend.</summary>
    public StateStyleComponent StateColor = null!;

    public SceneObject KillerBadge = null!;
    public ColorStyleComponent? PlayerLevelStyle;
    public TharnFactionInfoWidget? TharnFactionInfo;

    [Authored]
    private CanvasGroup _spectator = null!;

    [Authored]
    private RectTransform _buttons = null!;

    [Authored]
    private Text _timer = null!;

    public void SetTimer(float remainingTime, float fullTime)
    {
        _timer.SceneObject.Active = (int)remainingTime > 0;
        if (remainingTime is >= 0 and < 100000) _timer.Write((int)MathF.Round(remainingTime, MidpointRounding.AwayFromZero));
    }

    /// <summary>For the template's own buttons.</summary>
    public void ForceHide() => Restart(_sequenceForceQuit).Alpha(_spectator, 0, Fade).Call(() => _spectator.SceneObject.Active = false);

    protected override void OnEnabled()
    {
        _spectator.Alpha = 0;
        _spectator.Interactable = NextPlayer.Interactable = false;
        _buttons.LocalScale = Vector3.Zero;
        Restart(_sequenceKillCam)
            .Alpha(_spectator, 1, Fade)
            .Call(() => _spectator.SceneObject.Active = _spectator.Interactable = true)
            .Scale(_buttons, 1, Fade).Ease(EaseKind.OutBack)
            .Call(() => NextPlayer.Interactable = true);
    }

    protected override void OnCreated() => KeyStep.GoOn(SceneObject, Close);
}
