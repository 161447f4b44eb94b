namespace Server.Tool;

/// <summary>Reads files that somebody else may be writing at the same time.</summary>
public static class FileEx
{
    private const int BlockSize = 4096;

    public static string WriteSafeReadAllText(string path)
    {
        using var reader = new StreamReader(Open(path));
        return reader.ReadToEnd();
    }

    public static byte[] WriteSafeReadAllBytes(string path)
    {
        using var file = Open(path);
        return ReadFrom(file, 0);
    }

    /// <summary>The last lines; a line feed at the end belongs to the last of them.</summary>
    public static byte[] WriteSafeReadTailBytes(string path, int tailSize)
    {
        using var file = Open(path);
        Span<byte> block = stackalloc byte[BlockSize];
        for (var end = file.Length; end > 0;)
        {
            var start = Math.Max(0, end - BlockSize);
            var part = block[..(int)(end - start)];
            file.Position = start;
            file.ReadExactly(part);
            for (var i = part.Length - 1; i >= 0; i--)
            {
                if (part[i] == '\n' && tailSize-- == 0) return ReadFrom(file, start + i + 1);
            }

            end = start;
        }

        return ReadFrom(file, 0);
    }

    private static FileStream Open(string path) =>
        new(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 1);

    /// <summary>Up to the end as it is now: the file may grow meanwhile.</summary>
    private static byte[] ReadFrom(FileStream file, long position)
    {
        var bytes = new byte[file.Length - position];
        file.Position = position;
        file.ReadExactly(bytes);
        return bytes;
    }
}
