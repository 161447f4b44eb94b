using System.Text.RegularExpressions;
using Engine;

namespace Tharnfall.Tests.Guide;

/// <summary>What the pages for newcomers name and show is there, as they show it.</summary>
public sealed partial class GuideTests
{
    private static readonly string Root = Path.GetFullPath(Path.Combine(FolderSource.FindAbove("content").Folder, ".."));

    private static readonly string[] Files =
    [
        .. Directory.EnumerateFiles(Root),
        .. new[] { "bench", "content", "docs", "src", "tests" }
            .SelectMany(static folder => Directory.EnumerateFiles(Path.Combine(Root, folder), "*", SearchOption.AllDirectories)),
    ];

    private static readonly HashSet<string> FileNames = [.. Files.Select(static path => Path.GetFileName(path))];

    /// <summary>All that code and content call by a name, and the names of folders and files.</summary>
    private static readonly HashSet<string> Names =
    [
        .. Files.Where(static path => Path.GetExtension(path) is ".cs" or ".prefab" or ".asset" or ".csproj" or ".json")
            .SelectMany(static path => Name().Matches(File.ReadAllText(path) + path)).Select(static name => name.Value),
    ];

    public static TheoryData<string> Pages =>
    [
        .. Files.Where(static path => path.EndsWith(".md", StringComparison.Ordinal))
            .Select(static path => Path.GetRelativePath(Root, path)),
    ];

    [Theory]
    [MemberData(nameof(Pages))]
    public void WhatAPageNamesIsThere(string page)
    {
        var text = Block().Replace(File.ReadAllText(Path.Combine(Root, page)), "");
        var links = Link().Matches(text).Select(static link => link.Groups["path"].Value)
            .Where(path => !path.Contains("://") && !Path.Exists(PathOf(page, path)));
        var code = Code().Matches(text).Select(static code => code.Groups["code"].Value).ToList();
        var files = code.SelectMany(static code => FileName().Matches(code)).Select(static name => name.Value)
            .Where(static name => !FileNames.Contains(name));
        // Other programs have settings with names too.
        var names = code.Where(static code => !code.Contains('='))
            .SelectMany(static code => Name().Matches(code)).Select(static name => name.Value)
            .Where(static name => !Names.Contains(name));
        Assert.Equal("", string.Join(", ", links.Concat(files).Concat(names).Distinct()));
    }

    /// <summary>A block of code below a link to a file is that file, and what stands beside such a link in a table is in it.</summary>
    [Theory]
    [MemberData(nameof(Pages))]
    public void WhatAPageShowsOfAFileIsInIt(string page)
    {
        var text = File.ReadAllText(Path.Combine(Root, page));
        foreach (Match shown in ShownFile().Matches(text))
        {
            var path = PathOf(page, shown.Groups["path"].Value);
            Assert.True(File.ReadAllText(path) == shown.Groups["code"].Value, $"{page} shows another text: copy {path}.");
        }

        foreach (Match row in ShownParts().Matches(text))
        {
            var file = File.ReadAllText(PathOf(page, row.Groups["path"].Value));
            Assert.All(Code().Matches(row.Groups["parts"].Value), part => Assert.Contains(part.Groups["code"].Value, file));
        }
    }

    private static string PathOf(string page, string link) => Path.Combine(Root, Path.GetDirectoryName(page)!, link.Split('#')[0]);

    [GeneratedRegex(@"\]\((?<path>[^)\s]+)\)")]
    private static partial Regex Link();

    [GeneratedRegex("`(?<code>[^`\n]+)`")]
    private static partial Regex Code();

    [GeneratedRegex(@"^```.*?^```$", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex Block();

    /// <summary>Words in capitals stand for names of one's own.</summary>
    [GeneratedRegex(@"\b[A-Z][a-z]\w+\b")]
    private static partial Regex Name();

    [GeneratedRegex(@"(?<![\w*])([a-z][a-z0-9_]*\.(asset|md|prefab)|[A-Z][a-z]\w*\.cs)\b")]
    private static partial Regex FileName();

    [GeneratedRegex(
        @"^[^\n|]*\]\((?<path>[^)\s]+)\)[^\n|]*\n\n```\w+\n(?<code>.*?)^```$", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex ShownFile();

    [GeneratedRegex(@"^\| \[[^\]]+\]\((?<path>[^)\s]+\.(cs|prefab))\) \|(?<parts>[^\n]*)$", RegexOptions.Multiline)]
    private static partial Regex ShownParts();
}
