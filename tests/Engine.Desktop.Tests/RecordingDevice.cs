using System.Numerics;

namespace Engine.Desktop.Tests;

/// <summary>Draws nothing and remembers what it was asked.</summary>
internal sealed class RecordingDevice(int width = 1920, int height = 1080) : IGraphicsDevice
{
    private readonly Dictionary<RenderTexture, RenderTarget> _cameraTargets = [];
    private RenderTarget _target = null!;

    public List<string> Calls { get; } = [];

    public Dictionary<string, Vector4> Values { get; } = [];

    public Dictionary<string, Matrix4x4> Matrices { get; } = [];

    public Dictionary<string, object?> Textures { get; } = [];

    public HashSet<string> Keywords { get; } = [];

    /// <summary>What had to look for the shadows of moving things: the corners that were chosen of its mesh, and its copies.</summary>
    public List<(string Mesh, int[] Corners, MeshCopy[] Copies)> Shadowed { get; } = [];

    /// <summary>The last ones.</summary>
    public StreamVertex[] Quads { get; private set; } = [];

    public List<RenderTarget> Taken { get; } = [];

    public bool IsSoftware { get; set; } = true;

    public bool RemovesHiddenSurfaces => false;

    public bool IsTopDown { get; init; }

    public RenderTarget Screen { get; } = new(new TargetPlan("Screen", width, height, TargetFormat.Color));

    public bool CanDrawTo(TargetFormat format) => true;

    public RenderTarget TargetOf(RenderTexture texture)
    {
        if (!_cameraTargets.TryGetValue(texture, out var target))
        {
            _cameraTargets[texture] = target = new RenderTarget(new TargetPlan(
                texture.Name, texture.Width, texture.Height, TargetFormat.Color));
        }
        return target;
    }

    public RenderTarget TakeTarget(in TargetPlan plan)
    {
        Calls.Add($"take {plan.Name} {plan.Width}x{plan.Height} {plan.Format}");
        Taken.Add(new RenderTarget(plan));
        return Taken[^1];
    }

    public void ReturnTarget(RenderTarget target)
    {
        Assert.True(Taken.Remove(target), "only what was taken may be returned, and once");
        Calls.Add($"return {target.Plan.Name}");
    }

    public void SetTarget(RenderTarget target) => _target = target;

    public void SetViewport(Viewport viewport) =>
        Calls.Add($"{_target.Plan.Name}: {viewport.X} {viewport.Y} {viewport.Width} {viewport.Height}");

    public void Clear(bool color, bool depth, Color value) => Calls.Add($"clear{(color ? " " + value : "")}{(depth ? " depth" : "")}");

    public Matrix4x4 ToDevice(in Matrix4x4 projection) => projection;

    public void SetGlobal(int id, Vector4 value) => Values[NameId.Name(id)] = value;

    public void SetGlobal(int id, in Matrix4x4 value) => Matrices[NameId.Name(id)] = value;

    public void SetGlobal(int id, ReadOnlySpan<Vector4> values) => Values[NameId.Name(id)] = values[0];

    public void SetGlobalTexture(int id, Texture? texture) => Textures[NameId.Name(id)] = texture;

    public void SetGlobalTexture(int id, RenderTarget target) => Textures[NameId.Name(id)] = target;

    public void SetKeyword(int id, bool isOn)
    {
        if (isOn) Keywords.Add(NameId.Name(id));
        else Keywords.Remove(NameId.Name(id));
    }

    public void SetInvertedCulling(bool isInverted)
    {
    }

    public void SetDepthBias(float slope, float units)
    {
    }

    public void SetDepthTest(bool isOn)
    {
    }

    public void SetClip(Vector4? clip)
    {
    }

    public void UpdateRows(Texture texture, int first, int end)
    {
    }

    public void Draw(in DrawCall call)
    {
        Calls.Add($"draw {call.Mesh.Name} {call.Pass.Name} {call.Material.Name}{(call.GivesWay ? " giving way" : "")}");
        if (call.ReceivesShadows) Shadowed.Add((call.Mesh.Name, [.. call.Corners], [.. call.Copies]));
    }

    public void DrawQuads(ReadOnlySpan<StreamVertex> corners, Material material, ShaderPass pass, PropertySet? block = null)
    {
        Calls.Add($"draw {corners.Length / 4} quads {pass.Name}");
        Quads = [.. corners];
    }

    public void DrawScreen(Material material) => Calls.Add($"cover {material.Shader}");

    public void DrawScreen(Material material, RenderTarget source) => Calls.Add($"copy {source.Plan.Name} with {material.Shader}");

    public void Flush()
    {
    }
}
