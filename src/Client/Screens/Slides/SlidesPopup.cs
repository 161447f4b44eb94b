/*
 * Ties a slide show to the life of a popup's widget, so that derived popups have only to choose
 * slides and show themselves.
 */
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Base of the popups that are nothing but a slide show.</summary>
public abstract class SlidesPopup(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IPoolManager poolManager, string screenId)
    : BasePopup<TutorialWidget>(prefabsProvider, uiRootProvider, screenId, true, null, PaginatorWidget.Template)
{
    protected ISlidesController Slides { get; private set; } = null!;

    protected override void OnWidgetInstantiate()
    {
        Slides = new SlidesController(poolManager, Widget, GetResourceById(PaginatorWidget.Template));
        Slides.Init();
        // Possible only after Init, which creates the TutorController; Clear drops it again.
        Slides.TutorController!.Close = Close.Set;
    }

    protected override void OnWidgetDestroy() => Slides.Clear();
}
