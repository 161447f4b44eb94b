using System.Collections.Concurrent;

namespace Engine.Desktop;

internal sealed unsafe class GlTexture(ConcurrentQueue<Action> orphans)
{
    public const int MostAnisotropy = 4;

    ~GlTexture()
    {
        var id = Id;
        if (id != 0) orphans.Enqueue(() => Gl.End(Gl.DeleteTextures, id));
    }

    public uint Id { get; private set; }

    public int Version { get; private set; } = -1;

    public bool Repeats { get; private set; }

    public int MipmapLimit { get; private set; }

    /// <summary>How many samples a picture that is seen from the side may cost.</summary>
    public int Anisotropy { get; private set; } = 1;

    /// <summary>Leaves out the largest versions of the picture.</summary>
    public void Limit(Texture texture, int mipmapLimit)
    {
        MipmapLimit = mipmapLimit;
        if (!texture.HasMipmaps) return;
        Gl.BindForLoading(Id);
        Gl.TexParameteri(Gl.Texture2D, Gl.BaseLevel, Math.Min(mipmapLimit, int.Log2(Math.Max(1, Math.Min(texture.Width, texture.Height)))));
    }

    public void Sharpen(Texture texture, int anisotropy)
    {
        Anisotropy = anisotropy;
        if (!texture.HasMipmaps) return;
        Gl.BindForLoading(Id);
        // A driver that can't ignores it.
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMaxAnisotropy, anisotropy);
    }

    public void Load(Texture texture)
    {
        if (Id == 0) Id = Gl.New(Gl.GenTextures);
        Version = texture.Version;
        Gl.BindForLoading(Id);
        fixed (byte* pixels = texture.Pixels.Length > 0 ? texture.Pixels : [255, 255, 255, 255])
        {
            var (width, height) = texture.Pixels.Length > 0 ? (texture.Width, texture.Height) : (1, 1);
            Gl.TexImage2D(Gl.Texture2D, 0, (int)Gl.Rgba8, width, height, 0, Gl.Rgba, Gl.UnsignedByte, pixels);
        }

        if (texture.HasMipmaps)
        {
            // From the whole picture, whatever was left out before.
            Gl.TexParameteri(Gl.Texture2D, Gl.BaseLevel, 0);
            Gl.GenerateMipmap(Gl.Texture2D);
            MipmapLimit = 0;
        }

        // One mipmap level at a time: blending two costs software drawing a second fetch.
        Gl.TexParameteri(Gl.Texture2D, Gl.MinFilter, texture.HasMipmaps ? Gl.LinearMipmapNearest : Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.MagFilter, Gl.Linear);
        Repeat(texture.Repeats);
    }

    public void Repeat(bool repeats)
    {
        Repeats = repeats;
        Gl.BindForLoading(Id);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapS, repeats ? Gl.Repeat : Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.WrapT, repeats ? Gl.Repeat : Gl.ClampToEdge);
    }
}
