/*
 * Connects the cheat panel with the three groups of cheats behind it. When the widget is made,
 * each group is attached to its own set of buttons; each Show then picks the tabs for the current
 * Categories. IsOpen combines the panel's state with a count of open menus.
 */
using Client.Screens;
using Client.View;
using Tharn.Content;

namespace Client.Cheats;

/// <summary>Lets testers bend a match, in debug builds.</summary>
public sealed class CheatWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<CheatScreen>(prefabsProvider, uiRootProvider, "cheatscreen.prefab", false), ICheatWindow
{
    /// <summary>
    /// Shared by the windows of a thread. Each opening needs its closing: two opened and one closed
    /// leave 1, and IsOpen stays true.
    /// </summary>
    [ThreadStatic]
    private static int _openMenus;

    private readonly SharedCheatWindow _shared = new();
    private readonly GameCheatWindow _game = new();
    private readonly MetaCheatWindow _meta = new();

    public ISharedCheatWindow Shared => _shared;

    public IGameCheatWindow Game => _game;

    public IMetaCheatWindow Meta => _meta;

    public CheatWindowCategories Categories { get; set; }

    /// <summary>
    /// Being shown is not enough, as the panel may be slid out of view with only its tab left.
    /// </summary>
    public bool IsOpen => (IsShown && Widget.IsOpen) || _openMenus > 0;

    /// <summary>A developers' menu wants the pointer, or does no longer.</summary>
    public static void CountMenu(bool isOpen) => _openMenus += isOpen ? 1 : -1;

    public override void Show()
    {
        Widget.ShowTabs(Categories);
        base.Show();
        ScreenParent.Transform.SetAsLastSibling();
    }

    protected override void OnWidgetInstantiate()
    {
        _shared.Attach(Widget.Shared);
        _game.Attach(Widget.Game);
        _meta.Attach(Widget.Meta);
    }
}
