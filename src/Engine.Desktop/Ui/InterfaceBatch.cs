using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Collects quads that share texture, material and clipping, and draws them together.</summary>
internal sealed class InterfaceBatch(IGraphicsDevice device, InterfaceAtlas atlas)
{
    private static readonly int PassId = NameId.Of("Interface");
    private static readonly int CornersId = NameId.Of("_ClipCorners"), RadiusId = NameId.Of("_ClipRadius");

    private readonly List<StreamVertex> _corners = new(16384);
    private readonly Material _plain = new("interface");
    private readonly List<UiVertex> _local = [];
    private readonly List<int> _noTriangles = [];
    private (IMeshModifier Modifier, Matrix4x4 Place)? _depths;
    private Texture? _texture;
    private Material? _material;
    private Vector4 _clip;
    private ClipCorners _clipCorners;

    /// <summary>What follows is drawn like this. A missing texture means the atlas, a missing material the plain one.</summary>
    public void Use(Texture? texture, Material? material, Vector4 clip)
    {
        texture ??= atlas.Texture;
        if (texture == _texture && material == _material && clip == _clip) return;
        Flush();
        (_texture, _material, _clip) = (texture, material, clip);
    }

    /// <summary>
    /// Pictures and letters keep no mesh that a modifier could change, so it is asked here for the depths of what follows.
    /// </summary>
    /// <param name="modifier">Null for none.</param>
    /// <param name="place">Of the graphic: from its own space onto the screen.</param>
    public void TakeDepthsFrom(IMeshModifier? modifier, in Matrix4x4 place)
    {
        if (modifier is null && _depths is null) return;
        Flush();
        _depths = modifier is null ? null : (modifier, place);
    }

    /// <summary>What follows is cut at these corners.</summary>
    public void KeepWithin(in ClipCorners corners)
    {
        if (corners == _clipCorners) return;
        Flush();
        _clipCorners = corners;
    }

    public void Add(in StreamVertex a, in StreamVertex b, in StreamVertex c, in StreamVertex d)
    {
        _corners.Add(a);
        _corners.Add(b);
        _corners.Add(c);
        _corners.Add(d);
    }

    public void Flush()
    {
        if (_corners.Count == 0) return;
        if (_depths is var (modifier, place)) SetDepths(modifier, place);
        atlas.Refresh(device);
        device.SetClip(_clip);
        device.SetGlobal(CornersId, _clipCorners.Bounds);
        device.SetGlobal(RadiusId, new Vector4(_clipCorners.Radius));
        device.SetGlobalTexture(Material.MainTextureId, _texture);
        var material = _material ?? _plain;
        // Materials made for the world have no form for the interface.
        if (ShaderCatalog.Find(material.Shader).FindPass(PassId) is not { } pass)
            (material, pass) = (_plain, ShaderCatalog.Find(_plain.Shader).FindPass(PassId)!);
        device.DrawQuads(CollectionsMarshal.AsSpan(_corners), material, pass);
        // Or the world's materials without a picture of their own would show this one in the next frame.
        device.SetGlobalTexture(Material.MainTextureId, (Texture?)null);
        _corners.Clear();
    }

    private void SetDepths(IMeshModifier modifier, in Matrix4x4 place)
    {
        Matrix4x4.Invert(place, out var back);
        var corners = CollectionsMarshal.AsSpan(_corners);
        _local.Clear();
        foreach (ref readonly var corner in corners)
            _local.Add(new UiVertex(Vector3.Transform(corner.Position, back), default, default));
        modifier.Modify(_local, _noTriangles);
        for (var index = 0; index < corners.Length; index++)
            corners[index].Position = corners[index].Position with { Z = _local[index].Position.Z };
    }
}
