using Client.Battle.Hud;
using Client.Preferences;
using Client.Screens;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Tharnfall.Play;

/// <summary>The windows over a match.</summary>
internal sealed class BattleScreens : IUiRootProvider, IDisposable
{
    private readonly WindowsStack _stack;

    public BattleScreens(HostContent content)
    {
        var resources = content.Resources;
        UiRoot = new SceneObject("Screens");
        var texts = resources.GetAsset<TextAsset>("texts.csv", UiRoot)!.Text;
        LocalizationWrapper.Localization = new Localization(
            resources.GetAsset<LocalizationSettings>("localizationsettings.asset", UiRoot)!, new TextTable(texts),
            new StoredCommonData(Runtime.Current.Preferences), Localization.DefaultLanguage);
        UiRoot = resources.GetPrefabSync("uiroot.prefab", UiRoot)!.Instantiate();
        _stack = new WindowsStack(new WindowFactory(content.Templates, this, true, content.Game.TharnDb));
        Hud = BattleHudWindows.Register(_stack);
        Controls = _stack.RegisterWindowForUsage<IPlayerControlsWindow>();
    }

    public SceneObject UiRoot { get; }

    public Camera? UiCamera => null;

    public ITouchIndication? TouchIndicationWidget => null;

    public float ScaleFactor => 1;

    public BattleHudWindows Hud { get; }

    public IPlayerControlsWindow Controls { get; }

    public bool AreReady => _stack.IsReady;

    public void Show() => _stack.ApplyStackWhenWindowsAreReady();

    public void Dispose() => UiRoot.DestroyNow();
}
