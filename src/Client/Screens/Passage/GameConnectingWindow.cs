using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Shown while a game server is asked for a match, and while that match's map loads.</summary>
public interface IGameConnectingWindow : IExtendedWindow
{
    UIMessage Cancel { get; }
}

/// <inheritdoc cref="IGameConnectingWindow"/>
public sealed class GameConnectingWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<GameConnectingScreen>(prefabsProvider, uiRootProvider, "gameconnectingscreen.prefab", true), IGameConnectingWindow
{
    public UIMessage Cancel { get; } = new();

    protected override void OnWidgetInstantiate()
    {
        Widget.CancelButton.Clicked.AddListener(Cancel.Set);
        KeyStep.Add(Widget.SceneObject, () =>
        {
            if (Runtime.Current.Input.WasPressed(Key.Escape)) Widget.CancelButton.Click();
        });
    }
}

/// <summary>The widget of <see cref="GameConnectingWindow"/>.</summary>
public sealed class GameConnectingScreen : Component
{
    public Button CancelButton = null!;
}
