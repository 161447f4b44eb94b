namespace Engine;

/// <summary>Replaces small files as a whole, so that a crash leaves either the old content or the new.</summary>
public static class StoredFile
{
    /// <summary>What the systems call a file that somebody else has locked: Windows, Linux and macOS.</summary>
    private static readonly int[] SharingViolations = [unchecked((int)0x80070020), 11, 35];

    /// <summary>Whether a file could not be opened because another process has it, which may pass, and for no other reason.</summary>
    public static bool IsTaken(Exception exception) => SharingViolations.Contains(exception.HResult);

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

            PutInPlace(fresh, path);
        }
        catch
        {
            File.Delete(fresh);
            throw;
        }
    }

    /// <summary>Gives a finished file its name. Windows replaces none that somebody reads just then, so it is tried for a second.</summary>
    public static void PutInPlace(string draft, string path)
    {
        for (var tries = OperatingSystem.IsWindows() ? 100 : 1; ; tries--)
        {
            try
            {
                File.Move(draft, path, true);
                return;
            }
            catch (Exception exception) when (tries > 1 && exception is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(10);
            }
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

    /// <summary>
    /// Keeps a file that can't be read under another name, where a person can still look at it. What was kept before stays too.
    /// </summary>
    /// <param name="companions">Endings of files that belong to it and have to keep its name.</param>
    /// <returns>Whether the place is free now.</returns>
    public static bool PutAside(string path, params ReadOnlySpan<string> companions)
    {
        var kept = path + ".unreadable";
        for (var number = 2; File.Exists(kept); number++) kept = $"{path}.unreadable{number}";
        try
        {
            foreach (var ending in companions)
            {
                if (File.Exists(path + ending)) File.Move(path + ending, kept + ending);
            }

            File.Move(path, kept);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Report(exception);
            return false;
        }
    }
}
