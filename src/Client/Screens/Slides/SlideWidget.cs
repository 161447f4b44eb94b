using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>One slide: a header, a picture and a few remarks below, each of which comes and goes in its own time.</summary>
public class SlideWidget : Component
{
    private const float Sideways = 216;
    private const float Drop = 54;
    private const float Handover = 0.3f;
    private const float RowTime = 0.2f;
    private const float RowDelay = 0.1f;

    private readonly SequenceSlot _sequenceHeader = new();
    private readonly SequenceSlot _sequenceContent = new();
    private readonly SequenceSlot _sequenceBotPanel = new();

    [Authored]
    private CanvasGroup _slideContent = null!;

    [Authored]
    private CanvasGroup _header = null!;

    /// <summary>Of the remarks; there may be fewer than texts.</summary>
    [Authored]
    private Transform[] _iconsBotPanel = [];

    [Authored]
    private CanvasGroup[] _texts = [];

    /// <summary>Sets off when the slide comes.</summary>
    [Authored]
    private TutorTharnAnimation? _tharn;

    /// <summary>It is still on its way in.</summary>
    public bool IsSwiped { get; private set; }

    /// <param name="isChangeTo">Header and picture differ from those of the slide before.</param>
    /// <param name="onDrag">A finger has turned back: everything returns from where it is.</param>
    /// <param name="direction">1 forwards, -1 back.</param>
    public virtual void SwipeToSlide(bool isChangeTo, bool onDrag, int direction)
    {
        var rows = _sequenceBotPanel.Restart().OnComplete(() => IsSwiped = false);
        if (!onDrag) PlaceRows(false);
        for (var row = 0; row < _texts.Length; row++) MoveRow(rows, row, Handover, true, EaseKind.OutQuint, EaseKind.OutQuint);
        IsSwiped = SceneObject.Active = true;
        if (_tharn is not null) MoveTharn(_tharn);
        if (!isChangeTo)
        {
            PlaceTop(0, 1);
            return;
        }

        if (!onDrag) PlaceTop(direction * Sideways, 0);
        _sequenceContent.Restart().Wait(Handover)
            .Alpha(_slideContent, 1, 0.3f).Ease(EaseKind.OutQuint).With.X(_slideContent.Rect!, 0, 0.3f).Ease(EaseKind.OutQuint);
        _sequenceHeader.Restart().Wait(Handover).X(_header.Rect!, 0, 0.5f).Ease(EaseKind.OutQuint).With.Alpha(_header, 1, 0.2f);
    }

    public void SwipeFromSlide(bool isChangeFrom, int direction)
    {
        IsSwiped = false;
        var rows = _sequenceBotPanel.Restart().OnComplete(ForceHide);
        for (var row = 0; row < _texts.Length; row++) MoveRow(rows, row, 0, false, EaseKind.OutQuad, EaseKind.InQuint);
        if (!isChangeFrom) return;
        var end = direction * -Sideways;
        _sequenceContent.Restart()
            .Alpha(_slideContent, 0, 0.3f).Ease(EaseKind.InQuint).With.X(_slideContent.Rect!, end, 0.3f).Ease(EaseKind.InQuint);
        _sequenceHeader.Restart().X(_header.Rect!, end, 0.5f).Ease(EaseKind.InQuint).At(Handover).Alpha(_header, 0, 0.2f);
    }

    public void ForceShow()
    {
        // A way out that still played would end by hiding it.
        ForceHide();
        SceneObject.Active = true;
        PlaceTop(0, 1);
        PlaceRows(true);
        if (_tharn is not null) MoveTharn(_tharn);
    }

    public void ForceHide()
    {
        _sequenceBotPanel.Kill();
        IsSwiped = SceneObject.Active = false;
    }

    /// <summary>A drag sets the pace of what moves; 1 is the usual one.</summary>
    public void UpdateSwipe(float speed)
    {
        foreach (var slot in (ReadOnlySpan<SequenceSlot>)[_sequenceHeader, _sequenceContent, _sequenceBotPanel])
            slot.Current?.TimeScale = speed;
    }

    protected virtual void MoveTharn(TutorTharnAnimation tharn) => tharn.MoveTharn();

    private void PlaceTop(float x, float alpha)
    {
        _sequenceHeader.Kill();
        _sequenceContent.Kill();
        foreach (var part in (ReadOnlySpan<CanvasGroup>)[_header, _slideContent])
            (part.Alpha, part.Rect!.AnchoredPosition) = (alpha, part.Rect.AnchoredPosition with { X = x });
    }

    private void PlaceRows(bool isIn)
    {
        foreach (var icon in _iconsBotPanel) icon.LocalScale = isIn ? Vector3.One : Vector3.Zero;
        foreach (var text in _texts)
            (text.Alpha, text.Rect!.AnchoredPosition) = (isIn ? 1 : 0, text.Rect.AnchoredPosition with { Y = isIn ? 0 : Drop });
    }

    private void MoveRow(Sequence sequence, int row, float delay, bool isIn, Ease iconEase, Ease textEase)
    {
        var (start, text) = (delay + (row * RowDelay), _texts[row]);
        if (row < _iconsBotPanel.Length) sequence.At(start).Scale(_iconsBotPanel[row], isIn ? 1 : 0, RowTime).Ease(iconEase);
        sequence.At(start).Alpha(text, isIn ? 1 : 0, RowTime).Ease(textEase).With.Y(text.Rect!, isIn ? 0 : -Drop, RowTime).Ease(textEase);
    }
}
