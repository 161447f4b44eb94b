namespace Engine;

/// <summary>Replaces small files as a whole, so that a crash leaves either the old content or the new.</summary>
public static class StoredFile
{
    /// <param name="isPrivate">Nobody else on this machine may read it.</param>
    public static void Replace(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var fresh = $"{path}.{Environment.ProcessId}.new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, Share = FileShare.None };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (var stream = new FileStream(fresh, options))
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

    /// <summary>For what a game can do without: where the disk takes nothing, a line in the log says so.</summary>
    public static bool TryReplace(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        try
        {
            Replace(path, content, isPrivate);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"{Path.GetFileName(path)} can't be stored: {exception.Message}");
            return false;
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
