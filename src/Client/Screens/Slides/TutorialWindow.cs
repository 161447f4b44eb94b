/*
 * Runs a slide show in a window, with a controller that is set up and cleared along with the
 * widget.
 */
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Explains the game in slides. Its close button does what the back key does.</summary>
public sealed class TutorialWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IPoolManager poolManager)
    : BaseWindow<TutorialWidget>(prefabsProvider, uiRootProvider, "tutorscreen.prefab", true, null, PaginatorWidget.Template),
    ITutorialWindow
{
    private SlidesController _slidesController = null!;

    protected override void OnWidgetInstantiate()
    {
        _slidesController = new SlidesController(poolManager, Widget, GetResourceById(PaginatorWidget.Template));
        _slidesController.Init();
        // Goes through the window actions, where SlidesPopup sets a Close message. Init must come
        // first, as it creates the TutorController.
        _slidesController.TutorController!.Close = WindowActionsStack.PlayLast;
    }

    protected override void OnWidgetDestroy() => _slidesController.Clear();
}
