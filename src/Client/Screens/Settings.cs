using System.Numerics;
using Client.View;

namespace Client.Screens;

/// <summary>How the settings screen starts.</summary>
public sealed record SettingsView
{
    /// <summary>Opened from a match: account and language stay away, leaving is offered.</summary>
    public bool OnBattle { get; init; }

    public string Language { get; init; } = "";

    public float MusicVolume { get; init; }

    public float SoundVolume { get; init; }

    public string? SocialName { get; init; }

    public bool TutorialIsEnabled { get; init; }

    public bool TutorialIsDisabledForever { get; init; }

    public bool ShowCcpaButton { get; init; }

    public bool CcpaEnabled { get; init; }

    public bool ShowDeleteAccountButton { get; init; }

    public bool ShowTcfButton { get; init; }
}

public interface ISettingsWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage Leave { get; }

    UIMessage<float> MusicVolume { get; }

    UIMessage<float> SoundVolume { get; }

    /// <summary>The language's id.</summary>
    UIMessage<string> SelectLanguage { get; }

    UIMessage SignOut { get; }

    UIMessage DeleteAccount { get; }

    UIMessage OpenHelpCenter { get; }

    UIMessage OpenHelpShift { get; }

    UIMessage TutorialSwitch { get; }

    UIMessage Ccpa { get; }

    UIMessage ResetTutorial { get; }

    UIMessage ShowTermsOfService { get; }

    UIMessage ShowPrivacyPolicy { get; }

    UIMessage ShowTcfWindow { get; }

    void Initialize(SettingsView view);

    void SwitchTutorial(bool isEnabled);

    void SetSupportNotification(bool active);
}

/// <summary>The choice between the account of this device and the one of the platform.</summary>
public interface ISelectProfilePopup : IExtendedWindow
{
    bool LocalProfile { get; }

    bool NativeFactorProfile { get; }

    bool HelpShift { get; }
}

/// <summary>The camera settings for filming. Numbers are those of the sliders.</summary>
public sealed class VideoProdSettings
{
    public string ScreenshotsPath { get; set; } = "";

    public float CameraSpeed { get; set; }

    public float AngularSpeed { get; set; }

    public float CameraStiffness { get; set; }

    public float AngularStiffness { get; set; }

    public float Zoom { get; set; }

    public bool ZoomScroll { get; set; }

    public bool WASD { get; set; }
}

public interface ICameraDragArea
{
    /// <summary>Of this frame, the same on all screens.</summary>
    Vector2 InputDelta { get; }
}

public interface IVideoProdSettingsWindow : IExtendedWindow
{
    UIMessage Close { get; }

    UIMessage<bool> UI { get; }

    UIMessage<bool> ZoomScroll { get; }

    UIMessage<bool> WASD { get; }

    UIMessage<bool> FreeCamera { get; }

    UIMessage<float> Stiffness { get; }

    UIMessage<float> AngularStiffness { get; }

    UIMessage<float> Zoom { get; }

    UIMessage<float> CameraSpeed { get; }

    UIMessage<float> CameraAngularSpeed { get; }

    /// <summary>On or off, and the number of the player to follow.</summary>
    UIMessage<bool, int> SpectatorMode { get; }

    UIMessage<string> Path { get; }

    ICameraDragArea CameraControlWidget { get; }

    void Init(VideoProdSettings videoProdSettings);

    void ProcessKeyboardInput();

    void SetZoom(float zoom);

    void SetCameraSpeed(float cameraSpeed);

    void SetActive(bool active);
}
