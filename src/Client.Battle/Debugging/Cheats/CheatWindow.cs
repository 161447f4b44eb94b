using Client.Screens;
using Client.View;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Lets testers bend a match, in debug builds.</summary>
public sealed class CheatWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<CheatScreen>(prefabsProvider, uiRootProvider, "cheatscreen.prefab", false), ICheatWindow
{
    private readonly SharedCheatWindow _shared = new();
    private readonly GameCheatWindow _game = new();

    public ISharedCheatWindow Shared => _shared;

    public IGameCheatWindow Game => _game;

    public CheatWindowCategories Categories { get; set; }

    public bool IsOpen => IsShown && Widget.IsOpen;

    protected override void OnWidgetInstantiate()
    {
        _shared.Attach(Widget.Shared);
        _game.Attach(Widget.Game);
        Widget.Game.Content.Active = Categories == CheatWindowCategories.Game;
    }
}
