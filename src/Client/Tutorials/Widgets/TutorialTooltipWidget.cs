using System.Numerics;
using Engine;

namespace Client.Tutorials;

/// <summary>A hint on a plate that unfolds, and that is ticked off when the player has done what it says.</summary>
public class TutorialTooltipWidget : TutorialFlagWidget
{
    private const float Step = 0.1f;
    private const float Stroke = 0.15f;
    private const float Fold = 0.2f;

    // It plays on when its screen is switched off: a hint stopped halfway out would still be there when the screen comes back.
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Text _header = null!;

    /// <summary>All that is on the plate but the tick, the header included.</summary>
    [Authored]
    private CanvasGroup _content = null!;

    /// <summary>The strokes of the tick, in the order of drawing.</summary>
    [Authored]
    private Image[] _marks = [];

    private bool _isLeaving;

    public override void Show()
    {
        if (SceneObject.Active && !_isLeaving) return;
        base.Show();
        _isLeaving = false;
        _rect.LocalScale = new Vector3(0, 0, 1);
        _content.Alpha = 0;
        _header.Margins = new Vector4(0, -50, 0, 0);
        foreach (var mark in _marks) mark.SceneObject.Active = false;
        _sequence.Restart()
            .ScaleY(_rect, 1, Step).Ease(EaseKind.OutBack).With.ScaleX(_rect, 0.2f, Step).Ease(EaseKind.OutBack)
            .ScaleX(_rect, 1, Step).Ease(EaseKind.OutBack)
            .Alpha(_content, 1, Step).With.Margins(_header, Vector4.Zero, Step);
    }

    public override void Hide() => Leave()?.ScaleX(_rect, 0, Fold).Ease(EaseKind.InQuart).With.Alpha(_content, 0, Step);

    public override void Complete()
    {
        if (Leave()?.Alpha(_content, 0, Step) is not { } sequence) return;
        foreach (var mark in _marks)
        {
            (mark.SceneObject.Active, mark.FillAmount) = (true, 0);
            sequence.Fill(mark, 1, Stroke);
        }

        sequence.ScaleX(_rect, 0, Fold).Ease(EaseKind.InCubic);
    }

    /// <summary>Null where there is nothing to take away.</summary>
    private Sequence? Leave()
    {
        if (!SceneObject.Active) return null;
        _isLeaving = true;
        return _sequence.Restart().OnComplete(base.Hide);
    }
}
