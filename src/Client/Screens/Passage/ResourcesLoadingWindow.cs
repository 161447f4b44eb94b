using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Covers the picture while the client is between two places.</summary>
public interface IResourcesLoadingWindow : IExtendedWindow
{
    /// <summary>The player wants to talk to the people who help.</summary>
    UIMessage Support { get; }

    /// <summary>This version can't be played any more, and there is a newer one.</summary>
    void ShowUpdatePopup(string updateUrl);

    /// <summary>Shows whether support has answered the player.</summary>
    void SetSupportNotify(bool active);
}

/// <inheritdoc cref="IResourcesLoadingWindow"/>
public sealed class ResourcesLoadingWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<LoadingWidget>(prefabsProvider, uiRootProvider, "loadingscreen.prefab", true), IResourcesLoadingWindow
{
    public UIMessage Support { get; } = new();

    public void ShowUpdatePopup(string updateUrl) => Widget.Show(updateUrl);

    public void SetSupportNotify(bool active) => Widget.SetSupportNotify(active);

    protected override void OnWidgetInstantiate() => Widget.SupportButton.Clicked.AddListener(Support.Set);
}
