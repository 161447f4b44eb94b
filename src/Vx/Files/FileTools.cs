/*
 * Wraps the System.IO calls so that callers need not check for files and folders first. Reads
 * return null when the path is missing, and the writing methods go through CreateDirectory before
 * they open anything. Moving and copying clear the target with DeleteFile, which relies on
 * IsFileLocked to leave open files alone. Stream content goes through CopyTo to StreamUtils. Apart
 * from DeleteDirectory and the lock probe, exceptions from the file system reach the caller.
 */
using System.Text;
using Engine;

namespace VX.Common.Utils;

/// <summary>
/// File operations that take what they find: a missing file reads as none, a missing folder is made before writing, and a locked
/// file stays.
/// </summary>
public static class FileTools
{
    private const int CopyBufferSize = 81920;

    /// <summary>
    /// Leaves out the byte order mark, so a new file begins with the text itself.
    /// </summary>
    private static readonly UTF8Encoding Encoding = new(encoderShouldEmitUTF8Identifier: false);

    public static byte[]? ReadAllBytes(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    public static string? ReadAllText(string path) => File.Exists(path) ? File.ReadAllText(path) : null;

    public static string[]? ReadFileLines(string path) => File.Exists(path) ? File.ReadAllLines(path) : null;

    public static bool IsFileExists(string? path) => File.Exists(path);

    public static bool IsDirectoryExists(string? path) => Directory.Exists(path);

    public static string[]? GetFilesInDirectory(string path) => Directory.Exists(path) ? Directory.GetFiles(path) : null;

    public static void CreateDirectory(string? path)
    {
        // Path.GetDirectoryName gives an empty string for a bare file name and null for a root;
        // neither has a folder to make.
        if (!string.IsNullOrEmpty(path)) Directory.CreateDirectory(path);
    }

    public static void WriteFileText(string path, string content = "") => AppendAllText(path, content, isReplace: true);

    public static void AppendAllText(string path, string content = "", bool isReplace = false)
    {
        CreateDirectory(Path.GetDirectoryName(path));
        if (isReplace) File.WriteAllText(path, content, Encoding);
        else File.AppendAllText(path, content, Encoding);
    }

    /// <summary>Without bytes the file stays as it is.</summary>
    public static void WriteAllBytes(string path, byte[]? bytes)
    {
        // Null or empty input returns before the folder is made, so it neither creates nor empties
        // a file.
        if (bytes is { Length: > 0 })
        {
            CreateDirectory(Path.GetDirectoryName(path));
            File.WriteAllBytes(path, bytes);
        }
    }

    /// <summary>
    /// The caller owns the stream and must dispose it. The default mode keeps existing content and
    /// starts at position 0, so a shorter write leaves the old tail in place unless the length is
    /// cut first, as WriteToFile does.
    /// </summary>
    public static FileStream CreateStreamWriter(
        string path,
        FileMode mode = FileMode.OpenOrCreate,
        FileAccess access = FileAccess.Write,
        FileShare fileShare = FileShare.Read,
        bool useAsync = false,
        int bufferSize = 4096)
    {
        CreateDirectory(Path.GetDirectoryName(path));
        return new FileStream(path, mode, access, fileShare, bufferSize, useAsync);
    }

    /// <summary>Whether somebody has the file open at this moment.</summary>
    public static bool IsFileLocked(string path)
    {
        try
        {
            // Asking for no sharing makes the open fail while another handle is in use; the
            // probe's own handle closes on return.
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
            return false;
        }
        catch (FileNotFoundException)
        {
            // Must stand before the IOException handler, its base class, or a missing file would
            // count as locked.
            return false;
        }
        catch (IOException)
        {
            return true;
        }
    }

    public static bool DeleteFile(string path)
    {
        // False means that nothing was deleted, because the file is missing or in use.
        if (!File.Exists(path) || IsFileLocked(path)) return false;

        File.Delete(path);
        return true;
    }

    /// <summary>Does nothing when the source is missing or locked.</summary>
    public static void MoveFiles(string pathfrom, string pathto)
    {
        // The comparison with the target has to come before DeleteFile, which would otherwise
        // remove the source itself.
        if (File.Exists(pathfrom) && !IsSame(pathfrom, pathto) && !IsFileLocked(pathfrom))
        {
            // File.Move refuses an existing target. If the target is locked it stays, and the move
            // throws.
            DeleteFile(pathto);
            CreateDirectory(Path.GetDirectoryName(pathto));
            File.Move(pathfrom, pathto);
        }
    }

    /// <summary>A file that replaced itself would be gone.</summary>
    private static bool IsSame(string path, string other) => Path.GetFullPath(path) == Path.GetFullPath(other);

    public static bool CopyFile(string pathfrom, string pathto)
    {
        if (!File.Exists(pathfrom)) return false;
        // Copying a file onto itself counts as done and leaves it untouched.
        if (IsSame(pathfrom, pathto)) return true;

        CreateDirectory(Path.GetDirectoryName(pathto));
        DeleteFile(pathto);
        File.Copy(pathfrom, pathto);
        return true;
    }

    public static bool DeleteDirectory(string path)
    {
        if (!Directory.Exists(path)) return false;

        try
        {
            Directory.Delete(path, recursive: true);
            return true;
        }
        catch (Exception exception)
        {
            // Whatever the reason, a failure is logged and becomes false; part of the content may
            // be gone by then.
            EngineLog.Error("Problem with deleting dir " + path + ". Exception: " + exception);
            return false;
        }
    }

    public static string CombineToPath(string string1, string string2, bool forwardSlash = true)
    {
        // Path.Combine drops the first part when the second is rooted.
        var path = Path.Combine(string1, string2);
        return forwardSlash ? ReplaceBackslashes(path) : path;
    }

    public static string CombineToPath(string string1, string string2, string string3, bool forwardSlash = true) =>
        CombineToPath(Path.Combine(string1, string2), string3, forwardSlash);

    public static string ReplaceBackslashes(string path) => PathUtils.CorrectPath(path);

    /// <summary>The folder part of a path, by default only its last name.</summary>
    public static string GetDirName(string path, bool fullName = false)
    {
        // Slashes are corrected before the split so that backslashes separate on every platform,
        // and after it because Windows returns them. "a/b/c.txt" gives "a/b", or "b" without
        // fullName; a root gives an empty string.
        var folder = ReplaceBackslashes(Path.GetDirectoryName(ReplaceBackslashes(path)) ?? "");
        return fullName ? folder : Path.GetFileName(folder);
    }

    /// <summary>Makes the rest of a stream the whole content of a file.</summary>
    public static void WriteToFile(Stream source, string filePath, byte[]? buffer = null)
    {
        using var file = CreateStreamWriter(filePath);
        // The stream opens without truncating, so old content is cut here.
        file.SetLength(0);
        CopyTo(source, file, buffer);
    }

    /// <summary>
    /// bufferSize counts only when no buffer is passed; StreamUtils rejects fewer than 128 bytes
    /// either way.
    /// </summary>
    public static void CopyTo(Stream source, Stream destination, byte[]? buffer = null, int bufferSize = CopyBufferSize) =>
        StreamUtils.Copy(source, destination, buffer ?? new byte[bufferSize]);
}
