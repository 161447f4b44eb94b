/*
 * Remembers the instance ids of the meshes and textures that tracked renderers use, and later
 * warns of those in use whose id is not among them. CollectData has to run before DumpLeaks, which
 * stays silent otherwise. Both go through the same two collecting methods, so the two moments are
 * compared by one measure. What no renderer refers to does not appear in either.
 */
using System.Globalization;
using Engine;

namespace Client.Diagnostics;

/// <summary>
/// Names the meshes and textures in use that were not when <see cref="CollectData"/> was called: what a scene leaves behind, for one.
/// </summary>
public sealed class MemoryLeakChecker(Runtime runtime)
{
    /// <summary>
    /// Null until the first CollectData; a later call puts a new set in place of the old one.
    /// </summary>
    private HashSet<int>? _known;

    public void CollectData() =>
        _known = [.. CollectMeshInfo().Select(mesh => mesh.InstanceId), .. CollectTextureInfo().Select(texture => texture.InstanceId)];

    /// <summary>Writes them to the log. Nothing, where nobody has collected before.</summary>
    public void DumpLeaks()
    {
        if (_known is null) return;
        foreach (var mesh in CollectMeshInfo().Where(mesh => !_known.Contains(mesh.InstanceId))) EngineLog.Warning($"Mesh leak: {mesh}");
        foreach (var texture in CollectTextureInfo().Where(texture => !_known.Contains(texture.InstanceId)))
            EngineLog.Warning($"Texture leak: {texture}");
    }

    /// <summary>Each mesh once, with the name of the first object that shows it.</summary>
    public IReadOnlyList<MeshInfo> CollectMeshInfo() =>
    [
        .. ActiveRenderers().OfType<MeshRenderer>().Where(renderer => renderer.Mesh is not null).DistinctBy(renderer => renderer.Mesh)
            .Select(renderer => new MeshInfo(renderer.Name, renderer.Mesh!.Positions.Length, renderer.Mesh.InstanceId)),
    ];

    /// <summary>
    /// Empty material slots drop out at OfType, and a texture that several materials share is
    /// listed once.
    /// </summary>
    public IReadOnlyList<TextureInfo> CollectTextureInfo() =>
    [
        .. ActiveRenderers().SelectMany(renderer => renderer.SharedMaterials).OfType<Material>().SelectMany(TexturesOf).Distinct()
            .Select(texture => new TextureInfo(texture.Name, texture.Width, texture.Height, GetTextureSize(texture), texture.InstanceId)),
    ];

    /// <summary>Bytes, with all its smaller copies.</summary>
    public static long GetTextureSize(Texture texture)
    {
        // Four bytes whatever the texture's format, to match the RGBA8 that TextureInfo prints.
        const int bytesForPixel = 4;
        var (width, height, total) = (texture.Width, texture.Height, 0L);
        while (true)
        {
            total += (long)width * height * bytesForPixel;
            // Halving stops at 1, so a long texture counts down to 1x1: 4x2 with mipmaps gives 32
            // + 8 + 4 = 44 bytes.
            if (!texture.HasMipmaps || (width <= 1 && height <= 1)) return total;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }
    }

    private static List<Texture> TexturesOf(Material material)
    {
        var textures = new List<Texture>();
        foreach (var value in material.Properties.Values)
        {
            if (value.Data is Texture texture) textures.Add(texture);
        }

        return textures;
    }

    private List<Renderer> ActiveRenderers() => [.. runtime.Tracked<Renderer>()];

    /// <summary>
    /// Size counts vertices here, while in TextureInfo it counts bytes.
    /// </summary>
    public readonly record struct MeshInfo(string Name, long Size, int InstanceId)
    {
        public override string ToString() => $"{Name} : {Size} verts";
    }

    public readonly record struct TextureInfo(string Name, int Width, int Height, long Size, int InstanceId)
    {
        public override string ToString() =>
            string.Create(CultureInfo.InvariantCulture, $"{Name}: {Width}x{Height}@RGBA8 : {Size / 1024.0:F1} Kb");
    }
}
