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
    private readonly SlideRow _row = new();

    [Authored]
    private List<SlideData> _slides = [];

    [Authored]
    private RectTransform _paginatorContainer = null!;

    [Authored]
    private SwipeWidget _swipeWidget = null!;

    [Authored]
    private TutorControllerWidget _tutorControllerWidget = null!;

    /// <summary>0 while nobody drags.</summary>
    private int _swipeDirection;

    public IReadOnlyList<SlideData> Slides => _slides;

    public RectTransform PaginatorContainer => _paginatorContainer;

    public TutorControllerWidget TutorControllerWidget => _tutorControllerWidget;

    public void AllSlidesAvailable() => SetAvailableSlides();

    /// <summary>Leaves only these in the row, or all where none is named, and goes to the first.</summary>
    public void SetAvailableSlides(params int[] slideIndexes)
    {
        _row.Slides = [.. _slides.Where((_, index) => slideIndexes.Length == 0 || slideIndexes.Contains(index))];
        foreach (var slide in _slides)
        {
            slide.Slide.ForceHide();
            slide.Paginator?.SceneObject.Active = _row.Slides.Contains(slide);
        }

        SetSlide(0);
    }

    /// <summary>At once. The number counts the available slides; one that is none of them changes nothing.</summary>
    public void SetSlide(int slide) => _row.SetSlide(slide);

    public void SwipeLeft() => _row.Swipe(-1, _swipeDirection != 0);

    public void SwipeRight() => _row.Swipe(1, _swipeDirection != 0);

    protected override void OnUpdate()
    {
        AnrProfiler.Sample("tutorial_enter");
        var speed = _swipeWidget.Speed;
        var direction = Math.Sign(speed);
        if (direction != 0 && direction != _swipeDirection) _row.Swipe(direction, _swipeDirection != 0);
        if (direction != 0 || _swipeWidget.DraggingEnd) _swipeDirection = direction;
        _row.UpdateSwipe(_swipeWidget.DraggingEnd ? 1 : Math.Abs(speed));
        AnrProfiler.Sample("tutorial_exit");
    }
}
