using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Lets a content library read picture files.</summary>
public static unsafe class PictureImport
{
    private const int SmallestPhoto = 128;

    /// <summary>Raylib tells of each picture on the standard output, which belongs to the program, also where there is no window.</summary>
    static PictureImport() => Raylib.SetTraceLogLevel(TraceLogLevel.Warning);

    public static void AddTo(ContentLibrary library)
    {
        library.Import(".svg", static (name, data) => Named(VectorPicture.Read(data), name));
        foreach (var ending in (ReadOnlySpan<string>)[".png", ".jpg", ".bmp"])
            library.Import(ending, static (name, data) => Named(Read(data, Path.GetExtension(name)), name));
    }

    /// <param name="ending">With its dot; says how to read it.</param>
    public static Texture Read(byte[] data, string ending)
    {
        using var type = ending.ToAnsiBuffer();
        fixed (byte* bytes = data)
        {
            var image = Raylib.LoadImageFromMemory(type.AsPointer(), bytes, data.Length);
            if (image.Data is null) throw new InvalidDataException($"This is no {ending} picture.");
            Raylib.ImageFormat(&image, PixelFormat.UncompressedR8G8B8A8);
            Raylib.ImageFlipVertical(&image);
            var pixels = new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 4).ToArray();
            // Photos are mostly shown much smaller than they are.
            var texture = new Texture(image.Width, image.Height, pixels)
            {
                HasMipmaps = Math.Min(image.Width, image.Height) >= SmallestPhoto, IsOnlyDrawn = true,
            };
            Raylib.UnloadImage(image);
            return texture;
        }
    }

    private static Texture Named(Texture texture, string name)
    {
        texture.Name = name;
        return texture;
    }
}
