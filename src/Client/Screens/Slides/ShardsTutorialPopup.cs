/*
 * Opens a slide popup at the slide the caller names.
 */
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Explains strands, and the keys that win them.</summary>
public sealed class ShardsTutorialPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IPoolManager poolManager)
    : SlidesPopup(prefabsProvider, uiRootProvider, poolManager, "tutorscreenkeys.prefab"), IShardsTutorialWindow
{
    public const int DnaSlideNumber = 0;
    public const int BlackMarketSlideNumber = 1;

    public void Show(int slide)
    {
        // A number with no slide is ignored, and the popup then opens on whichever slide was
        // current.
        Slides.SetSlide(slide);
        Show();
    }
}
