using Client.Kit;
using Client.Texts;
using Engine;
using Tharn.Common.Logger;

namespace Client.Screens;

/// <summary>The loading screen's bar and its words, and what may stand in the way.</summary>
public sealed class LoadingWidget : Component
{
    [Authored]
    private Text _progressText = null!;

    [Authored]
    private Slider _progressSlider = null!;

    [Authored]
    private SceneObject _updatePopup = null!;

    [Authored]
    private Button _updateButton = null!;

    /// <summary>Says that somebody has answered.</summary>
    [Authored]
    private SceneObject _supportNotification = null!;

    /// <summary>For whoever can't get any farther.</summary>
    public Button SupportButton = null!;

    private int _shown = -1;

    /// <summary>In percent. Where nothing is downloaded, all but the last step is always done.</summary>
    public float Progress { get; set; } = 99;

    public void Show(string updateUrl)
    {
        _updatePopup.Active = SupportButton.SceneObject.Active = true;
        _updateButton.Does(() =>
        {
            Log.Debug("Opening " + updateUrl);
            Runtime.OpenAddress(updateUrl);
        });
    }

    public void SetSupportNotify(bool supportNotify) => _supportNotification.Active = supportNotify;

    protected override void OnEnabled() => OnUpdate();

    protected override void OnUpdate()
    {
        _progressSlider.Value = Progress / 100;
        var percentage = (int)MathF.Ceiling(Progress);
        if (percentage == _shown) return;
        _shown = percentage;
        _progressText.Localize(LocalizationKeys.Loading, percentage);
    }
}
