/*
 * Builds a match's canvas and puts its windows on one stack. The constructor loads the texts,
 * instantiates the canvas and registers the windows; Arrange then applies the stack and hides them
 * all, after which ShowFight switches those of the fight together. Dispose destroys the canvas.
 */
using Client.Battle;
using Client.Battle.Hud;
using Client.Battle.Overlays;
using Client.Preferences;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Tharnfall.Play;

/// <summary>The canvas of a match with its windows; each keeps its place over or under the others, shown or not.</summary>
internal sealed class BattleScreens : IUiRootProvider, IDisposable
{
    private readonly WindowsStack _stack;

    public BattleScreens(ITharnDb tharns, IPrefabsProvider templates, IResourceProvider resources, IBattleCameraView camera)
    {
        var referrer = new SceneObject("Texts");
        // Replaces the texts of the whole process: the property is static and ClientScreens sets
        // it too, so whichever is built last decides. This one starts from the default language,
        // not the device's.
        LocalizationWrapper.Localization = new Localization(
            resources.GetAsset<LocalizationSettings>("localizationsettings.asset", referrer)!,
            new TextTable(resources.GetAsset<TextAsset>("texts.csv", referrer)!.Text),
            new StoredCommonData(Runtime.Current.Preferences), Localization.DefaultLanguage);
        UiRoot = resources.GetPrefabSync("uiroot.prefab", referrer)!.Instantiate();
        referrer.Transform.SetParent(UiRoot.Transform, false);
        // Passes on this object while it is still being built, so UiRoot has to be set before;
        // Hud, Overlays and Leaving are still null here.
        _stack = new WindowsStack(new WindowFactory(templates, this, true, tharns, camera));
        Hud = BattleHudWindows.Register(_stack);
        Overlays = BattleOverlayWindows.Register(_stack);
        Leaving = _stack.RegisterPopupForUsage<ILeaveMatchPopup>();
    }

    public SceneObject UiRoot { get; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    public BattleHudWindows Hud { get; }

    public BattleOverlayWindows Overlays { get; }

    public ILeaveMatchPopup Leaving { get; }

    public bool AreReady => _stack.IsReady;

    /// <summary>Gives the windows their places. None is shown yet.</summary>
    public void Arrange()
    {
        _stack.ApplyStackWhenWindowsAreReady();
        _stack.HideAll();
    }

    /// <summary>
    /// Doesn't touch Leaving: that popup stays shown or hidden as it was.
    /// </summary>
    public void ShowFight(bool show)
    {
        Overlays.ShowFight(show);
        Show(Hud.Hp, show);
        Show(Hud.DeathMarkers, show);
        Show(Hud.Hud, show);
        Show(Hud.MiniMap, show);
    }

    public void Dispose() => UiRoot.DestroyNow();

    public static void Show(IExtendedWindow window, bool show)
    {
        if (show) window.Show();
        else window.Hide();
    }
}
