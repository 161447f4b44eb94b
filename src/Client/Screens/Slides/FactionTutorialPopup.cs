using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Explains the factions: a slide about all of them, then one for each in the order of <see cref="FactionType"/>.</summary>
public sealed class FactionTutorialPopup(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IPoolManager poolManager)
    : SlidesPopup(prefabsProvider, uiRootProvider, poolManager, "allfactionstutorscreen.prefab"), IFactionTutorialWindow
{
    public void Show(FactionType faction)
    {
        Widget.SetAvailableSlides(faction == FactionType.Default ? [] : [0, (int)faction]);
        Slides.SetSlide(1);
        Show();
    }

    public void ShowFull()
    {
        Widget.AllSlidesAvailable();
        Show();
    }
}
