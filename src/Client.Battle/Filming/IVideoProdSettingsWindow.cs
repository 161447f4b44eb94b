using Client.View;
using Session.Preferences;

namespace Client.Battle;

/// <summary>The panel of those who film.</summary>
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

    /// <summary>Leads the free camera, and lies over the picture only while that flies.</summary>
    VideoProdCameraControlWidget CameraControlWidget { get; }

    void Init(VideoProdSettings videoProdSettings);

    void ProcessKeyboardInput();

    void SetZoom(float zoom);

    void SetCameraSpeed(float cameraSpeed);

    void SetActive(bool active);
}
