using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Covers the picture while the client is between two places.</summary>
public interface IResourcesLoadingWindow : IExtendedWindow;

/// <inheritdoc cref="IResourcesLoadingWindow"/>
public sealed class ResourcesLoadingWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<LoadingWidget>(prefabsProvider, uiRootProvider, "loadingscreen.prefab", true), IResourcesLoadingWindow;

/// <summary>The loading screen's bar and its words.</summary>
public sealed class LoadingWidget : Component
{
    /// <summary>Nothing is downloaded, so all but the last step is always done.</summary>
    private const int Progress = 99;

    [Authored]
    private Text? _progressText;

    [Authored]
    private Slider? _progressSlider;

    protected override void OnCreated()
    {
        _progressSlider!.Value = Progress / 100f;
        _progressText.Localize(LocalizationKeys.Loading, Progress);
    }
}
