using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Gives a slide show its dots and makes its buttons turn the slides. Closing it is left to the screen.</summary>
public interface ISlidesController
{
    /// <summary>There between <see cref="Init"/> and <see cref="Clear"/>.</summary>
    ITutorController? TutorController { get; }

    void Init();

    void SetSlide(int slideIndex);

    void Clear();
}

/// <inheritdoc cref="ISlidesController"/>
/// <param name="paginatorPrefab">Null for a show without dots.</param>
public sealed class SlidesController(IPoolManager poolManager, TutorialWidget widget, SceneObject? paginatorPrefab) : ISlidesController
{
    public ITutorController? TutorController { get; private set; }

    public void Init()
    {
        Clear();
        foreach (var slide in widget.Slides)
        {
            if (paginatorPrefab is not null)
                slide.Paginator = poolManager.GetFromPool<PaginatorWidget>(paginatorPrefab, widget.PaginatorContainer, true);
        }

        widget.AllSlidesAvailable();
        TutorController = new TutorController(widget.TutorControllerWidget) { Prev = widget.SwipeLeft, Next = widget.SwipeRight };
    }

    public void SetSlide(int slideIndex) => widget.SetSlide(slideIndex);

    public void Clear()
    {
        foreach (var slide in widget.Slides)
        {
            if (slide.Paginator is { } dot) poolManager.ReturnToPool(dot);
            slide.Paginator = null;
        }

        TutorController?.Clear();
        TutorController = null;
    }
}
