using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Gives a slide show its dots and makes its buttons turn the slides. Closing it is left to the screen.</summary>
/// <param name="paginatorPrefab">Null for a show without dots.</param>
public sealed class SlidesController(IPoolManager poolManager, TutorialWidget widget, SceneObject? paginatorPrefab)
{
    /// <summary>There between <see cref="Init"/> and <see cref="Clear"/>.</summary>
    public TutorController? TutorController { get; private set; }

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
