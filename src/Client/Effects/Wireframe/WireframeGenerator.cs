using Engine;

namespace Client.Effects;

/// <summary>Gives its object's mesh the marks that wireframe shaders read: see <see cref="WireMeshes"/>.</summary>
public sealed class WireframeGenerator : Component
{
    [Authored]
    private WireInside _useBuffer;

    protected override void OnStarted()
    {
        if (GetComponent<MeshRenderer>() is { } renderer && WireMeshes.GetWire(renderer.Mesh, _useBuffer) is { } wire) renderer.Mesh = wire;
    }
}

/// <summary>Marks the meshes of several renderers without splitting a triangle: quick, and some edges may miss.</summary>
public sealed class WireColoredMeshGenerator : Component
{
    [Authored]
    private SkinnedMeshRenderer[] _renderers = [];

    protected override void OnStarted()
    {
        foreach (var renderer in _renderers)
            renderer.Mesh = WireMeshes.Generate(renderer.Mesh, GenerateType.Original, WireInside.Color) ?? renderer.Mesh;
    }
}
