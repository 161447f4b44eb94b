namespace Engine;

/// <summary>Replaces small files as a whole, so that a crash leaves either the old content or the new.</summary>
public static class StoredFile
{
    public static void Replace(string path, ReadOnlySpan<byte> content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var fresh = $"{path}.{Environment.ProcessId}.new";
        try
        {
            using (var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None))
            {
                stream.Write(content);
                stream.Flush(true);
            }

            File.Move(fresh, path, true);
        }
        catch
        {
            File.Delete(fresh);
            throw;
        }
    }

    /// <summary>Keeps a file that can't be read under another name, where a person can still look at it.</summary>
    public static void PutAside(string path)
    {
        try
        {
            File.Move(path, path + ".unreadable", true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Report(exception);
        }
    }
}
