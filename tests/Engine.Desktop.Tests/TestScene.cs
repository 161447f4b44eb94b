using System.Numerics;

namespace Engine.Desktop.Tests;

/// <summary>A camera that looks along z at two boxes under a sun, and a pipeline that draws it onto a recording device.</summary>
internal sealed class TestScene : IDisposable
{
    private readonly ManualTime _time = new();

    public TestScene(Action<GGXRenderPipelineAsset.RenderPipelineSettings>? change = null, int width = 1920, int height = 1080)
    {
        Runtime.Screen.Resize(width, height);
        Device = new RecordingDevice(width, height);
        change?.Invoke(Settings);
        Runtime.Graphics.Pipeline = Asset;
        Runtime.Graphics.PipelineBuilder = asset => new GGXRenderPipeline(Device, Runtime, asset.CurrentSettings, _time);
        Asset.CreatePipeline();
        Camera = AddCamera();
        Sun = AddLight(1);
        Near = AddBox("near", new Vector3(0, 0, 5));
        Far = AddBox("far", new Vector3(1, 0, 25));
    }

    public Runtime Runtime { get; } = new();

    public RecordingDevice Device { get; }

    public GGXRenderPipelineAsset Asset { get; } = new();

    public GGXRenderPipelineAsset.RenderPipelineSettings Settings => Asset.CurrentSettings;

    public GGXRenderPipeline Pipeline => (GGXRenderPipeline)Asset.Renderer!;

    public Camera Camera { get; }

    public Light Sun { get; }

    public MeshRenderer Near { get; }

    public MeshRenderer Far { get; }

    public void Dispose() => Runtime.Dispose();

    public Camera AddCamera(float depth = 0)
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.Depth, camera.Background) = (depth, Color.Blue);
        return camera;
    }

    public Light AddLight(float intensity, LightKind kind = LightKind.Directional)
    {
        var light = new SceneObject("Light").AddComponent<Light>();
        (light.Intensity, light.Kind, light.CastsShadows) = (intensity, kind, true);
        light.Transform.Rotation = Rotations.FromEuler(90, 0, 0);
        return light;
    }

    public MeshRenderer AddBox(string name, Vector3 at, int queue = Material.OpaqueQueue)
    {
        var renderer = new SceneObject(name).AddComponent<MeshRenderer>();
        renderer.Transform.Position = at;
        renderer.Mesh = new Mesh { Name = name, Positions = [new(-1), new(1), new(1, -1, 1)], Triangles = [0, 1, 2] }.Touch();
        renderer.SharedMaterial = new Material { Name = "own", Queue = queue };
        return renderer;
    }

    /// <summary>Draws one frame of a length and answers what the device was asked.</summary>
    public List<string> Draw(double seconds = 1 / 60.0)
    {
        _time.Advance(seconds);
        Device.Calls.Clear();
        Pipeline.Render(Runtime.Tracked<Camera>().ToArray());
        return Device.Calls;
    }

    private sealed class ManualTime : TimeProvider
    {
        private long _ticks;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public void Advance(double seconds) => _ticks += (long)(seconds * TimeSpan.TicksPerSecond);

        public override long GetTimestamp() => _ticks;
    }
}
