using Engine;

namespace Client.Battle;

/// <summary>The widget of <see cref="NetworkDebuggingWindow"/>.</summary>
public sealed class NetworkDebuggingWidget : Component
{
    /// <summary>The panel, which slides out of the window when it is collapsed.</summary>
    public RectTransform Container = null!;

    public Text Ping = null!;
    public Text Latency = null!;
    public Text TimePad = null!;
    public Text PacketLoss = null!;
    public Text MissPredictCounter = null!;
    public Text Fps = null!;
    public Text MinFps = null!;
    public UiAnimatedGraphics PingAnimatedGraphics = null!;
    public UiAnimatedGraphics LatencyAnimatedGraphics = null!;
    public UiAnimatedGraphics FpsAnimatedGraphics = null!;

    /// <summary>Expands and collapses the panel.</summary>
    public Button Markers = null!;

    /// <summary>Are there only while the panel is expanded.</summary>
    public SceneObject[] SwitchableObjects = [];
}
