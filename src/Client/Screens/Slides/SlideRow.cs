using Engine;

namespace Client.Screens;

/// <summary>Slides that go round, one at a time, and the dots that say which it is.</summary>
internal sealed class SlideRow
{
    private const float DotTime = 0.2f;

    private readonly SequenceSlot _dots = new();
    private int _current;

    public IReadOnlyList<SlideData> Slides { get; set; } = [];

    /// <summary>At once. A number that is none of theirs changes nothing.</summary>
    public void SetSlide(int slide)
    {
        if (slide < 0 || slide >= Slides.Count) return;
        _current = slide;
        foreach (var data in Slides) data.Slide.ForceHide();
        Slides[slide].Slide.ForceShow();
        SettleDots();
    }

    /// <summary>Waits for nobody but the slide that is still on its way in.</summary>
    /// <param name="direction">1 forwards, -1 back.</param>
    /// <param name="onDrag">A finger has turned back, which it may at any time.</param>
    public void Swipe(int direction, bool onDrag = false)
    {
        if (Slides.Count < 2 || (Slides[_current].Slide.IsSwiped && !onDrag)) return;
        var next = (_current + direction + Slides.Count) % Slides.Count;
        var (old, coming) = (Slides[_current], Slides[next]);
        var change = Slides[Math.Min(_current, next)].Change;
        coming.Slide.SwipeToSlide(change, onDrag, direction);
        old.Slide.SwipeFromSlide(change, direction);
        SettleDots();
        var dots = _dots.Restart();
        old.Paginator?.Fade(dots, false, DotTime);
        coming.Paginator?.Fade(dots, true, DotTime);
        _current = next;
    }

    /// <inheritdoc cref="SlideWidget.UpdateSwipe"/>
    public void UpdateSwipe(float speed)
    {
        _dots.Current?.TimeScale = speed;
        foreach (var data in Slides) data.Slide.UpdateSwipe(speed);
    }

    private void SettleDots()
    {
        _dots.Kill();
        for (var index = 0; index < Slides.Count; index++) Slides[index].Paginator?.SetSelected(index == _current);
    }
}
