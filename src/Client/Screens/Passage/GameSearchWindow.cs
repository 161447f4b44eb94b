using Client.Texts;
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Shows that a match is looked for, and then that one is found.</summary>
public interface IGameSearchWindow : IExtendedWindow
{
    UIMessage Close { get; }

    /// <summary>The player has had the time to see that a match is found.</summary>
    bool AnimationIsEnd { get; }

    void GameFound();

    void ShowSubHeader(string key);

    void HideSubHeader();
}

/// <inheritdoc cref="IGameSearchWindow"/>
public sealed class GameSearchWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BasePopup<GameSearchWidget>(prefabsProvider, uiRootProvider, "gamesearch.prefab", true), IGameSearchWindow
{
    public bool AnimationIsEnd => Widget.AnimationIsEnd;

    public void GameFound() => Widget.GameFound();

    public void ShowSubHeader(string key)
    {
        Widget.SubHeader.Localize(key);
        Widget.SubHeader.SceneObject.Active = true;
    }

    public void HideSubHeader() => Widget.SubHeader.SceneObject.Active = false;

    protected override void OnWidgetInstantiate() => Widget.CancelButton.Clicked.AddListener(Close.Set);
}
