using Engine;

namespace Client.Screens;

/// <summary>A slide with its dot.</summary>
public sealed class SlideData
{
    public SlideWidget Slide = null!;

    /// <summary>Between it and the next slide header and picture change too, not only the remarks.</summary>
    public bool Change = true;

    public PaginatorWidget? Paginator { get; set; }
}

/// <summary>A row of slides that goes round, by buttons or by dragging.</summary>
public sealed class TutorialWidget : Component
{
    private const float DotTime = 0.2f;

    private readonly SequenceSlot _paginatorSequence = new();

    [Authored]
    private List<SlideData> _slides = [];

    [Authored]
    private RectTransform _paginatorContainer = null!;

    [Authored]
    private SwipeWidget _swipeWidget = null!;

    [Authored]
    private TutorControllerWidget _tutorControllerWidget = null!;

    private List<SlideData> _activeSlides = [];
    private int _currentSlideId;

    /// <summary>0 while nobody drags.</summary>
    private int _swipeDirection;

    public IReadOnlyList<SlideData> Slides => _slides;

    public RectTransform PaginatorContainer => _paginatorContainer;

    public TutorControllerWidget TutorControllerWidget => _tutorControllerWidget;

    public void AllSlidesAvailable() => SetAvailableSlides();

    /// <summary>Leaves only these in the row, or all where none is named, and goes to the first.</summary>
    public void SetAvailableSlides(params int[] slideIndexes)
    {
        _activeSlides = [.. _slides.Where((_, index) => slideIndexes.Length == 0 || slideIndexes.Contains(index))];
        foreach (var slide in _slides)
        {
            slide.Slide.ForceHide();
            slide.Paginator?.SceneObject.Active = _activeSlides.Contains(slide);
        }

        SetSlide(0);
    }

    /// <summary>At once. The number counts the available slides; one that is none of them changes nothing.</summary>
    public void SetSlide(int slide)
    {
        if (slide < 0 || slide >= _activeSlides.Count) return;
        _currentSlideId = slide;
        foreach (var data in _activeSlides) data.Slide.ForceHide();
        _activeSlides[slide].Slide.ForceShow();
        SettleDots();
    }

    public void SwipeLeft() => Swipe(-1);

    public void SwipeRight() => Swipe(1);

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("tutorial_enter");
        var speed = _swipeWidget.Speed;
        var direction = Math.Sign(speed);
        if (direction != 0 && direction != _swipeDirection) Swipe(direction);
        if (direction != 0 || _swipeWidget.DraggingEnd) _swipeDirection = direction;
        var pace = _swipeWidget.DraggingEnd ? 1 : Math.Abs(speed);
        _paginatorSequence.Current?.TimeScale = pace;
        foreach (var data in _activeSlides) data.Slide.UpdateSwipe(pace);
        AnrProfiler.Sample("tutorial_exit");
    }

    private void Swipe(int direction)
    {
        var isDragged = _swipeDirection != 0;
        if (_activeSlides.Count < 2 || (_activeSlides[_currentSlideId].Slide.IsSwiped && !isDragged)) return;
        var next = (_currentSlideId + direction + _activeSlides.Count) % _activeSlides.Count;
        var (old, coming) = (_activeSlides[_currentSlideId], _activeSlides[next]);
        var change = _activeSlides[Math.Min(_currentSlideId, next)].Change;
        coming.Slide.SwipeToSlide(change, isDragged, direction);
        old.Slide.SwipeFromSlide(change, direction);
        SettleDots();
        var dots = _paginatorSequence.Restart();
        old.Paginator?.Fade(dots, false, DotTime);
        coming.Paginator?.Fade(dots, true, DotTime);
        _currentSlideId = next;
    }

    private void SettleDots()
    {
        _paginatorSequence.Kill();
        for (var index = 0; index < _activeSlides.Count; index++) _activeSlides[index].Paginator?.SetSelected(index == _currentSlideId);
    }
}
