using System.Numerics;

namespace Engine.Desktop;

/// <summary>
/// The shadows of everything that never moves, drawn once for the whole scene and again when it or the sun changes. That leaves
/// each frame only the shadows of what moves.
/// </summary>
internal sealed class StaticShadowMap
{
    private const int Size = 2048;

    private static readonly int KeywordId = NameId.Of(ShaderNames.StaticShadows);
    private static readonly int MapId = NameId.Of("_StaticShadowMap");
    private static readonly int MatrixId = NameId.Of("_StaticShadowMatrix");
    private static readonly int ShadowCasterPass = NameId.Of("ShadowCaster");
    private static readonly Matrix4x4 Bias = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);

    private RenderTarget? _map;
    private (int Count, long Sum, Quaternion Sun) _drawn;

    public void Execute(GGXRenderContext context, bool noShadows)
    {
        var device = context.Device;
        var isWanted = !noShadows && context.Runtime.Graphics.HasShadows && context.MainLight is { CastsShadows: true };
        var scene = isWanted ? Describe(context) : default;
        device.SetKeyword(KeywordId, scene.Count > 0);
        if (scene.Count == 0 || scene == _drawn) return;
        _drawn = scene;
        context.ShadowReach?.Prepare(context.Runtime);
        Draw(context, context.MainLight!);
    }

    private static (int Count, long Sum, Quaternion Sun) Describe(GGXRenderContext context)
    {
        var (count, sum) = (0, 0L);
        foreach (var renderer in context.Runtime.Tracked<Renderer>())
        {
            if (!IsCaster(renderer)) continue;
            count++;
            sum += renderer.InstanceId;
        }

        return (count, sum, context.MainLight!.Transform.Rotation);
    }

    /// <summary>Whatever its material is just now: a thicket that turns clear for a while is no reason to draw all anew.</summary>
    private static bool IsCaster(Renderer renderer) => renderer is { IsStatic: true, CastsShadows: true, SharedMaterial: not null };

    private void Draw(GGXRenderContext context, Light light)
    {
        var (device, runtime) = (context.Device, context.Runtime);
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var renderer in runtime.Tracked<Renderer>())
        {
            if (!IsCaster(renderer) || renderer is ScatterRenderer) continue;
            var (low, high) = renderer.LocalBounds;
            min = Vector3.Min(min, renderer.Transform.TransformPoint(low));
            max = Vector3.Max(max, renderer.Transform.TransformPoint(high));
        }

        if (min.X > max.X) (min, max) = (new Vector3(-60), new Vector3(60));
        // Flat scenes: their height adds little to what the sun sees.
        var radius = MathF.Max(max.X - min.X, max.Z - min.Z) / 2;
        ShadowProjection.Place(light, (min + max) / 2, radius, Size, radius, out var view, out var projection);
        projection = device.ToDevice(projection);
        _map ??= device.TakeTarget(new TargetPlan("Static Shadows", Size, Size, TargetFormat.ShadowMap));
        device.SetTarget(_map);
        device.SetViewport(new Viewport(0, 0, Size, Size));
        device.Clear(false, true, Color.White);
        device.SetDepthBias(1.6f, 2);
        device.SetGlobal(ShaderNames.ViewProjection, view * projection);
        foreach (var renderer in runtime.Tracked<Renderer>())
        {
            if (!IsCaster(renderer)) continue;
            var material = renderer.SharedMaterial!;
            var scatter = renderer as ScatterRenderer;
            var mesh = scatter?.Mesh ?? (renderer as MeshRenderer)?.Mesh;
            if (mesh is null || ShaderCatalog.Find(material.Shader).FindPass(ShadowCasterPass) is not { } pass) continue;
            device.Draw(new DrawCall
            {
                Mesh = mesh, Part = new MeshPart(0, mesh.Triangles.Length), Material = material, Pass = pass,
                World = renderer.Transform.LocalToWorld, Copies = scatter?.Copies,
            });
        }

        device.SetDepthBias(0, 0);
        device.SetGlobalTexture(MapId, _map);
        device.SetGlobal(MatrixId, view * projection * Bias);
    }
}
