using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Engine.Desktop;

/// <summary>
/// Copies of meshes and textures on the graphics card. They come when first drawn, follow changes, and go some time after the
/// last reference to their original.
/// </summary>
internal sealed class GlStore
{
    private readonly ConditionalWeakTable<Mesh, GlMesh> _meshes = [];
    private readonly ConditionalWeakTable<Texture, GlTexture> _textures = [];

    /// <summary>Copies whose original the garbage collector took; only the main thread may delete them.</summary>
    private readonly ConcurrentQueue<Action> _orphans = [];

    public int MipmapLimit { get; set; }

    /// <inheritdoc cref="GlTexture.Anisotropy"/>
    public int Anisotropy { get; set; } = 1;

    public GlMesh Get(Mesh mesh)
    {
        if (!_meshes.TryGetValue(mesh, out var copy)) _meshes.Add(mesh, copy = new GlMesh(_orphans));
        if (copy.Version != mesh.Version) copy.Load(mesh);
        return copy;
    }

    public uint Get(Texture texture)
    {
        if (!_textures.TryGetValue(texture, out var copy)) _textures.Add(texture, copy = new GlTexture(_orphans));
        if (copy.Version != texture.Version)
        {
            copy.Load(texture);
            // The interface's atlas may ask for a small picture at any time.
            if (!InterfaceAtlas.HasRoomFor(texture)) texture.ReleasePixels();
        }

        if (copy.Repeats != texture.Repeats) copy.Repeat(texture.Repeats);
        if (copy.MipmapLimit != MipmapLimit) copy.Limit(texture, MipmapLimit);
        if (copy.Anisotropy != Anisotropy) copy.Sharpen(texture, Anisotropy);
        return copy.Id;
    }

    public unsafe void UpdateRows(Texture texture, int first, int end)
    {
        Gl.BindForLoading(Get(texture));
        fixed (byte* pixels = texture.Pixels)
        {
            Gl.TexSubImage2D(
                Gl.Texture2D, 0, 0, first, texture.Width, end - first, Gl.Rgba, Gl.UnsignedByte, pixels + (first * texture.Width * 4));
        }
    }

    public void DeleteOrphans()
    {
        while (_orphans.TryDequeue(out var delete)) delete();
    }
}
