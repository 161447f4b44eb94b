namespace Session.Preferences;

/// <summary>How those who film like their camera. Numbers are those of the sliders.</summary>
public sealed record VideoProdSettings
{
    /// <summary>A folder; empty for the one in which the game was started.</summary>
    public string ScreenshotsPath = "";

    /// <summary>Metres a second.</summary>
    public float CameraSpeed = 20;
    public float AngularSpeed = 1;

    /// <summary>From 0, at once, to 30, never: how soon the camera follows the hand.</summary>
    public float CameraStiffness = 25;
    public float AngularStiffness = 22;

    /// <summary>The field of view.</summary>
    public float Zoom = 58;

    /// <summary>The wheel changes the zoom, not the speed.</summary>
    public bool ZoomScroll;

    /// <summary>Otherwise the arrow keys fly, and the creature keeps its own.</summary>
    public bool WASD;
}
