using System.Numerics;
using Client.View;
using Engine;
using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>The overlay as the window stack knows it.</summary>
public interface INetworkDebuggingWindow : IExtendedWindow, Tharn.Net.Gameplay.INetworkDebuggingWindow;

/// <summary>
/// Shows developers how the connection and the prediction do, in debug builds. It starts collapsed, and ignores all that it is told
/// until it is expanded.
/// </summary>
public sealed class NetworkDebuggingWindow(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, IEnvironmentTypeProvider environment)
    : BaseWindow<NetworkDebuggingWidget>(prefabsProvider, uiRootProvider, "networkdebuggingwidget.prefab", false), INetworkDebuggingWindow
{
    private const float PanelWidth = 400;
    private const int LatencyPeriod = 10;

    private readonly DebugMarkers _markers = new();
    private CacheValue<int> _ping, _latency, _packetLoss, _missPredictCounter;
    private CacheValue<float> _timePad, _fps, _minFps;
    private bool _windowShown;

    public void SetPing(int value)
    {
        if (!_windowShown) return;
        Widget.PingAnimatedGraphics.AddValue(value);
        if (_ping.SetValue(value)) Widget.Ping.Value = $"{value}";
    }

    public void SetLatency(int value)
    {
        if (!_windowShown || Runtime.Current.Clock.Frame % LatencyPeriod != 0) return;
        Widget.LatencyAnimatedGraphics.AddValue(value);
        if (_latency.SetValue(value)) Widget.Latency.Value = $"{value}";
    }

    public void SetTimePad(float value)
    {
        if (_windowShown && _timePad.SetValue(value)) Widget.TimePad.Value = $"{value:F3}";
    }

    public void SetPacketLoss(int value)
    {
        if (_windowShown && _packetLoss.SetValue(value)) Widget.PacketLoss.Value = $"{value}%";
    }

    public void SetMissPredictCounter(int value)
    {
        if (_windowShown && _missPredictCounter.SetValue(value)) Widget.MissPredictCounter.Value = $"{value}";
    }

    public void SetFps(float value)
    {
        if (!_windowShown) return;
        Widget.FpsAnimatedGraphics.AddValue(value);
        if (_fps.SetValue(value)) Widget.Fps.Value = $"{value:F3}";
    }

    public void SetMinFps(float value)
    {
        if (_windowShown && _minFps.SetValue(value)) Widget.MinFps.Value = $"{value:F3}";
    }

    public void SetDebugCube(Vector3 position)
    {
        if (_windowShown) _markers.SetCube(position);
    }

    public void CreateGameMarker(Vector3 position, Color color)
    {
        if (_windowShown) _markers.Add(position, color);
    }

    public override void Show()
    {
        base.Show();
        _markers.AreShown = _windowShown;
    }

    public override void Hide()
    {
        base.Hide();
        _markers.AreShown = false;
    }

    public override void Dispose()
    {
        NetworkDebugging.Clear();
        base.Dispose();
        _markers.Dispose();
    }

    protected override void OnWidgetInstantiate()
    {
        Widget.Markers.Clicked.AddListener(Toggle);
        // In a fight the mouse aims, and can't press the button.
        KeyStep.Add(Widget.SceneObject, () =>
        {
            if (Runtime.Current.Input.WasPressed(Key.F3)) Toggle();
        });
        Widget.SceneObject.Active = environment.EnvironmentType == EnvironmentType.Debug;
        NetworkDebugging.Instance = this;
    }

    private void Toggle()
    {
        _markers.AreShown = _windowShown = !_windowShown;
        Widget.Container.AnchoredPosition = new Vector2(_windowShown ? 0 : -PanelWidth, 0);
        foreach (var part in Widget.SwitchableObjects) part.Active = _windowShown;
    }
}
