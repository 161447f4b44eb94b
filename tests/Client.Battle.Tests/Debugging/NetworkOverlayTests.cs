using System.Numerics;
using Engine;
using EnvironmentType = Tharn.Net.Gameplay.EnvironmentType;
using NetworkDebugging = Tharn.Net.Gameplay.NetworkDebugging;

namespace Client.Battle.Tests;

public sealed class NetworkOverlayTests : IDisposable
{
    private readonly HudFixture _fixture = new();

    private NetworkDebuggingWidget Widget => _fixture.Find<NetworkDebuggingWidget>();

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void OnlyWhatIsReportedWhileItIsExpandedIsShown()
    {
        var window = _fixture.Open<INetworkDebuggingWindow>();
        window.SetPing(80);
        Widget.Markers.Click();
        Assert.Equal("0", Widget.Ping.Value);
        NetworkDebugging.Instance.SetPing(40);
        window.SetPacketLoss(3);
        window.SetFps(59.5f);
        for (var latency = 1; latency <= 10; latency++) _fixture.Wait(0.01, () => window.SetLatency(latency));
        Widget.Markers.Click();
        window.SetPing(90);

        Assert.Equal(("40", "3%", "59.500"), (Widget.Ping.Value, Widget.PacketLoss.Value, Widget.Fps.Value));
        Assert.Single(Widget.LatencyAnimatedGraphics.Line.Points.ToArray(), point => point.X > 0);
        Assert.True(Widget.Container.AnchoredPosition.X < 0 && !Widget.Ping.IsActiveAndEnabled);
        ((IDisposable)window).Dispose();
        Assert.NotSame(window, NetworkDebugging.Instance);
    }

    [Fact]
    public void TheNewestTwoHundredMarkersStandInTheWorldWhileTheOverlayIsSeen()
    {
        var window = _fixture.Open<INetworkDebuggingWindow>();
        Widget.Markers.Click();
        for (var number = 0; number <= 200; number++) window.CreateGameMarker(new Vector3(number, 0, 0), Color.White);
        Assert.Equal(Enumerable.Range(1, 200), Markers());
        window.Hide();
        Assert.Empty(Markers());
        window.Show();
        Assert.NotEmpty(Markers());

        int[] Markers() => [.. _fixture.Runtime.Tracked<Renderer>().ToArray().Select(shape => (int)shape.Transform.Position.X).Order()];
    }

    [Fact]
    public void PlayersOfAReleasedBuildSeeNothingOfIt()
    {
        _fixture.Build.EnvironmentType = EnvironmentType.Release;
        _fixture.Open<INetworkDebuggingWindow>();
        Assert.False(Widget.Markers.IsActiveAndEnabled);
    }

    [Theory]
    [InlineData(new[] { 5f, 3 }, 0, 5, 0.6f)]
    [InlineData(new[] { 0f, 0 }, 0, 0, 0)]
    [InlineData(new[] { 50f, 10, 20, 30, 25 }, 10, 30, 0.75f)]
    public void AGraphSpansTheValuesThatItStillHolds(float[] values, float min, float max, float newest)
    {
        var line = new SceneObject("Line").AddComponent<UIAnimatedGraphicsLine>();
        line.VertexCount = 4;
        line = line.SceneObject.Instantiate().GetComponent<UIAnimatedGraphicsLine>()!;
        foreach (var value in values) line.AddValue(value);
        Assert.Equal([min, max, newest], [line.Min, line.Max, line.Points[^1].Y], (a, b) => Math.Abs(a - b) < 0.001);
    }
}
