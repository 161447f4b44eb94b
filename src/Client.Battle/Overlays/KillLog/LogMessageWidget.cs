using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>One line of the log: it unfolds, stays and folds again.</summary>
public abstract class LogMessageWidget : Component
{
    private static readonly Vector3 Folded = new(0, 1, 1);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _group = null!;

    /// <param name="closed">Runs when the line has gone by itself.</param>
    public void Open(Action<LogMessageWidget> closed)
    {
        _rect.LocalScale = Folded;
        _group.Alpha = 0;
        SceneObject.Active = true;
        _sequence.Restart()
            .Scale(_rect, 1, 0.3f).Ease(EaseKind.OutBack).With.Alpha(_group, 1, 0.2f)
            .Wait(3)
            .Scale(_rect, Folded, 0.2f).With.Alpha(_group, 0, 0.2f)
            .OnComplete(this, static self => self.Close()).OnComplete(this, closed);
    }

    public void Close()
    {
        _sequence.Kill();
        SceneObject.Active = false;
    }

    protected override void OnDestroyed() => _sequence.Kill();
}

public sealed class KillLogMessageWidget : LogMessageWidget
{
    public Text Killer = null!;
    public Text Victim = null!;
    public ColorStyleComponent KillerStyle = null!;
    public ColorStyleComponent VictimStyle = null!;

    /// <summary>Of the picture between the names.</summary>
    public ColorStyleComponent ArrowStyle = null!;

    /// <summary>Of what lies behind: 0 for others, 1 for the player's own kills.</summary>
    public ColorStyleComponent? PlateStyle;
    public Image DefaultIcon = null!;
    public Image AbilityIcon = null!;

    /// <summary>Where nobody's weapon did it.</summary>
    [NotAuthored]
    public Sprite? PlainIcon;

    protected override void OnCreated() => PlainIcon = DefaultIcon.Sprite;
}

public sealed class CaptureLogMessageWidget : LogMessageWidget
{
    public Text PointTag = null!;
    public Text? Message;
    public ColorStyleComponent MessageStyle = null!;
    public ColorStyleComponent PointIconStyle = null!;

    /// <summary>Each side has a shape of its own.</summary>
    public SpriteStyleComponent? PointShape;
}

/// <summary>The root of the log.</summary>
public sealed class KillLogWidget : Component
{
    /// <summary>Stacks the lines.</summary>
    public LayoutGroup Layout = null!;

    /// <summary>Older events are not worth a line, in seconds.</summary>
    public float MessageLifeTime = 3;
}
