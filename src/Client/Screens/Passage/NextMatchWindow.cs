using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Where a player without a lobby rests between matches: on into the next one, or out of the game.</summary>
public interface INextMatchWindow : IExtendedWindow
{
    UIMessage Play { get; }

    UIMessage Quit { get; }

    /// <param name="serverAddress">Where the next match is; null for one against bots on this machine.</param>
    /// <param name="hasFailed">The last attempt led into no match.</param>
    void SetData(string? serverAddress, bool hasFailed);
}

/// <inheritdoc cref="INextMatchWindow"/>
public sealed class NextMatchWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<NextMatchWidget>(prefabsProvider, uiRootProvider, "nextmatch.prefab", true), INextMatchWindow
{
    public UIMessage Play { get; } = new();

    public UIMessage Quit { get; } = new();

    public void SetData(string? serverAddress, bool hasFailed)
    {
        var (place, failure, values) = serverAddress is null
            ? ("nextmatch.local", "nextmatch.failed.local", Array.Empty<object>())
            : ("nextmatch.server", "nextmatch.failed.server", [serverAddress]);
        Widget.Place.Localize(place, values);
        Widget.Failure.Active = hasFailed;
        Widget.FailureText.Localize(failure, values);
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.PlayButton.Clicked.AddListener(Play.Set);
        Widget.QuitButton.Clicked.AddListener(Quit.Set);
        KeyStep.GoOn(Widget.SceneObject, Widget.PlayButton);
    }
}

/// <summary>The widget of <see cref="NextMatchWindow"/>.</summary>
public sealed class NextMatchWidget : Component
{
    public Button PlayButton = null!;
    public Button QuitButton = null!;
    public Text Place = null!;
    public SceneObject Failure = null!;
    public Text FailureText = null!;
}
