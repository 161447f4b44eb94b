using System.Security.Cryptography;

namespace VX.ResourceSystem;

/// <summary>Stores files as Base64 text.</summary>
public sealed class Base64FileConverter : IFileConverter
{
    private const int BufferSize = 81920;

    public void ConvertFile(string filePath) => Rewrite(filePath, ".enc", static () => new ToBase64Transform());

    public void RestoreFile(string filePath) =>
        Rewrite(filePath, ".dec", static () => new FromBase64Transform(FromBase64TransformMode.IgnoreWhiteSpaces));

    private static void Rewrite(string filePath, string extension, Func<ICryptoTransform> createTransform)
    {
        using (var transform = createTransform())
        using (var source = File.OpenRead(filePath))
        using (var target = new CryptoStream(File.Create(filePath + extension), transform, CryptoStreamMode.Write))
        {
            source.CopyTo(target, BufferSize);
        }

        File.Move(filePath + extension, filePath, overwrite: true);
    }
}
