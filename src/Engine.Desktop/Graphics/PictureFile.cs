using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Saves drawn pictures.</summary>
internal static unsafe class PictureFile
{
    /// <param name="file">Its ending chooses the form, such as ".png".</param>
    /// <param name="width">In pixels.</param>
    /// <param name="height">In pixels.</param>
    /// <param name="pixels">Four bytes each, bottom row first.</param>
    public static void Write(string file, int width, int height, byte[] pixels)
    {
        var turned = new byte[pixels.Length];
        var row = width * 4;
        for (var y = 0; y < height; y++) pixels.AsSpan((height - 1 - y) * row, row).CopyTo(turned.AsSpan(y * row));
        for (var alpha = 3; alpha < turned.Length; alpha += 4) turned[alpha] = 255;
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        fixed (byte* data = turned)
        {
            var image = new Raylib_cs.Image
            {
                Data = data, Width = width, Height = height, Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8
            };
            if (!Raylib.ExportImage(image, file)) throw new IOException($"The picture {file} could not be written.");
        }
    }
}
