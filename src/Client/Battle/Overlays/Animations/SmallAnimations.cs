/*
 * Holds the small animations of single battle widgets: a text, a ring, a button, an opening panel
 * and two sets of arrows. Most start by themselves in OnEnabled, which sets the start values and
 * then restarts the sequence; SpawnButtonAnimation waits for a call to EnableButton. The ring and
 * the arrows repeat until they are stopped, the others run once. The ring's wave can also be added
 * to a sequence that a caller supplies.
 */
using System.Numerics;
using Client.View.Animation;
using Engine;

namespace Client.Battle.Overlays;

/// <summary>Lets the name of the map appear while it loads.</summary>
public sealed class LoadingMapNameAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _text = null!;

    /// <summary>Seconds before it appears.</summary>
    [Authored]
    private float _wait = 0;

    protected override void OnEnabled()
    {
        _text.Alpha = 0;
        Restart(_sequence).Wait(_wait).Alpha(_text, 1, 0.1f);
    }
}

/// <summary>A ring that leaves its place again and again.</summary>
public sealed class RingWidgetAnimation : UiAnimation
{
    private readonly SequenceSlot _rindSequence = new();

    [Authored]
    private Image _ring = null!;

    /// <summary>One wave of a second, repeated; also for others with such a ring.</summary>
    public static Sequence Pulse(Sequence sequence, Image ring) => sequence
        .Alpha(ring, 0.5f, 0.3f).With.Scale(ring.Transform, 2, 1)
        .At(0.7f).Alpha(ring, 0, 0.3f)
        .Loop(int.MaxValue);

    protected override void OnEnabled()
    {
        _ring.Alpha = 0;
        // Pulse sets no start values itself: it expects a ring that is invisible and at scale 1.
        // Other callers have to prepare theirs in the same way.
        _ring.Transform.LocalScale = Vector3.One;
        Pulse(Restart(_rindSequence), _ring);
    }
}

/// <summary>Shows with a punch that the button can be pressed now.</summary>
public sealed class SpawnButtonAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _buttonRect = null!;

    [Authored]
    private Button _button = null!;

    public void EnableButton()
    {
        // The button can be pressed at once; the punch is only a sign and delays nothing.
        _button.Interactable = true;
        Restart(_sequence).PunchScale(_buttonRect, new Vector3(0.3f, 0.3f, 0), 0.2f, 5);
    }
}

/// <summary>Lets its object grow to its size whenever it opens.</summary>
public sealed class OpenWidgetAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    protected override void OnEnabled()
    {
        Transform.LocalScale = Vector3.Zero;
        Restart(_sequence).Unscaled().Scale(Transform, 1, 0.2f).Ease(EaseKind.OutBack);
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        // Hidden while still growing, the object would keep a scale below 1. OnEnabled sets it to
        // zero again before the next opening.
        Transform.LocalScale = Vector3.One;
    }
}

/// <summary>Two arrows that take turns in showing the way up.</summary>
public sealed class ArrowsAnimation : UiAnimation
{
    /// <summary>
    /// How far both arrows rise while one fades into the other.
    /// </summary>
    private const float Way = 49;
    private const float Time = 0.6f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _arrow1 = null!;

    [Authored]
    private Image _arrow2 = null!;

    [Authored]
    private RectTransform _rect1 = null!;

    [Authored]
    private RectTransform _rect2 = null!;

    protected override void OnEnabled()
    {
        // The second arrow takes over the first one's tint but starts invisible, so exactly one of
        // them is seen at the beginning.
        _arrow2.Color = _arrow1.Color.WithAlpha(0);
        _arrow1.Alpha = 1;
        Restart(_sequence)
            .Alpha(_arrow2, 1, Time).Ease(EaseKind.InOutQuad)
            .With.Alpha(_arrow1, 0, Time).Ease(EaseKind.InOutQuad)
            .With.Y(_rect1, _rect1.AnchoredPosition.Y + Way, Time).Ease(EaseKind.InOutQuad)
            .With.Y(_rect2, _rect2.AnchoredPosition.Y + Way, Time).Ease(EaseKind.InOutQuad)
            .Loop(-1, true);
    }
}

/// <summary>Four arrows over which a light runs.</summary>
public sealed class ArrowsIdleAnimation : UiAnimation
{
    /// <summary>
    /// Twice the 0.15 seconds between most of the steps below, so neighbouring arrows overlap in
    /// their fading and the light seems to run.
    /// </summary>
    private const float Time = 0.3f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _arrow1 = null!;

    [Authored]
    private Image _arrow2 = null!;

    [Authored]
    private Image _arrow3 = null!;

    [Authored]
    private Image _arrow4 = null!;

    protected override void OnEnabled()
    {
        var color = _arrow1.Color;
        _arrow1.Color = _arrow2.Color = color.WithAlpha(0);
        _arrow3.Color = _arrow4.Color = color.WithAlpha(1);
        // Arrows 3 and 4 start lit. They go out from 0 and 0.15, while 2 and 1 light up from 0.15
        // and 0.3; from 0.6 on, 2 and 1 go out and 3 and 4 return. At 1.2 seconds the values are
        // those of the start, so the loop has no jump. Keep that when changing a step.
        Restart(_sequence)
            .Alpha(_arrow3, 0, Time)
            .At(0.15f).Alpha(_arrow4, 0, Time).At(0.15f).Alpha(_arrow2, 1, Time)
            .At(0.3f).Alpha(_arrow1, 1, Time)
            .At(0.6f).Alpha(_arrow2, 0, Time)
            .At(0.75f).Alpha(_arrow3, 1, Time).At(0.75f).Alpha(_arrow1, 0, Time)
            .At(0.9f).Alpha(_arrow4, 1, Time)
            .Loop();
    }
}
