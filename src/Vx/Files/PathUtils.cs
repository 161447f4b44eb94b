using System.Text;

namespace VX.Common.Utils;

/// <summary>Paths with forward slashes, and the way from one to another.</summary>
public static class PathUtils
{
    public static string CorrectPath(string path) => path.Replace('\\', '/');

    public static List<string> CorrectPaths(IEnumerable<string> paths) => [.. paths.Select(CorrectPath)];

    /// <summary>The way from one path to another. The last name of the first counts as a folder unless a slash follows it.</summary>
    public static string GetRelativePath(string absPath, string relTo)
    {
        var from = absPath.Split('/');
        var to = relTo.Split('/');
        var common = 0;
        while (common < Math.Min(from.Length, to.Length) && from[common] == to[common]) common++;

        if (common == 0) throw new ArgumentException("Paths do not have a common base");

        var path = new StringBuilder();
        foreach (var name in from.AsSpan(common))
        {
            if (name.Length > 0) path.Append("../");
        }

        for (var index = common; index < to.Length - 1; index++) path.Append(to[index]).Append('/');

        return path.Append(to[^1]).ToString();
    }

    /// <summary>The full path of the second where no relative one leads there.</summary>
    public static string GetRelativePathTo(this FileSystemInfo from, FileSystemInfo to)
    {
        string path;
        try
        {
            path = GetRelativePath(FullPath(from), FullPath(to));
        }
        catch (ArgumentException)
        {
            path = FullPath(to);
        }

        return to is DirectoryInfo && !path.EndsWith('/') ? path + "/" : path;
    }

    public static string GetRelativePathFrom(this FileSystemInfo to, FileSystemInfo from) => from.GetRelativePathTo(to);

    /// <summary>A path below a folder, for names that come from outside: one that leads out of the folder is refused.</summary>
    public static string CombineWithin(string folder, string path)
    {
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        return Path.GetFullPath(Path.Combine(root, CorrectPath(path))).StartsWith(root, StringComparison.Ordinal)
            ? Path.Combine(folder, path)
            : throw new UnauthorizedAccessException($"'{path}' leads out of '{folder}'.");
    }

    private static string FullPath(FileSystemInfo entry)
    {
        var path = CorrectPath(entry.FullName);
        return entry is DirectoryInfo ? path.TrimEnd('/') + "/" : path;
    }
}
