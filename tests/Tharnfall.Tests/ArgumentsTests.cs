using System.Text.RegularExpressions;
using Tharnfall.Commands;

namespace Tharnfall.Tests;

public sealed partial class ArgumentsTests
{
    [Fact]
    public void OptionsAreTakenInAnyOrderAndLeaveTheWords()
    {
        var arguments = new Arguments(["--seed", "7", "arena", "--quiet"]);
        Assert.True(arguments.Flag("quiet"));
        Assert.Equal(7, arguments.Number("seed", 1));
        Assert.Equal("arena", arguments.Word());
        arguments.End();
    }

    [Fact]
    public void HelpNamesWhatTheCommandAsksFor()
    {
        var arguments = new Arguments(["--help"]);
        arguments.Number("port", 1, 1, 9);
        arguments.Text("into", "FILE");
        arguments.Flag("loud");
        Assert.Throws<UsageException>(arguments.End);
        Assert.Equal(["--port 1..9", "--into FILE", "--loud"], arguments.Known);
    }

    [Fact]
    public void HelpNamesEachOptionOfTheGuidesExamples()
    {
        var known = Program.Commands.ToDictionary(command => command.Name, ListOptions);
        var named = 0;
        foreach (var line in File.ReadLines(FindGuide()))
        {
            foreach (Match example in Example().Matches(line)) Check(example.Groups[1] is { Success: true } name ? name.Value : "play", example.Groups[2].Value);
        }

        Assert.InRange(named, 15, 500);

        void Check(string command, string text)
        {
            // The running backend says what its operators can order.
            if (command == OperatorCommand.Command.Name) return;
            foreach (Match option in Option().Matches(text))
            {
                named++;
                Assert.True(known[command].Contains(option.Value), $"{command} --help does not name {option.Value}.");
            }
        }
    }

    [Theory]
    [InlineData("did you mean", "--sed", "7")]
    [InlineData("needs a value", "--seed")]
    [InlineData("takes a whole number", "--seed", "seven")]
    [InlineData("takes a whole number", "--seed", "-1")]
    [InlineData("is given twice", "--seed", "1", "--seed", "2")]
    public void AMistakeIsAnError(string told, params string[] line)
    {
        var arguments = new Arguments(line);
        var error = Assert.Throws<UsageException>(() =>
        {
            arguments.Number("seed", 1);
            arguments.End();
        });
        Assert.Contains(told, error.Message);
    }

    [Theory]
    [InlineData("--connect", "--map", "Basin")]
    [InlineData("--connect", "--mode", "elimination")]
    [InlineData("--backend", "--mode", "elimination")]
    public void WhatAServerChoosesNobodyElseCan(string link, string option, string value) =>
        Assert.Throws<UsageException>(() => PlayCommand.Run(new Arguments([link, "127.0.0.1", option, value])));

    private static HashSet<string> ListOptions(Command command)
    {
        if (command == OperatorCommand.Command) return [];
        var arguments = new Arguments(["--help"]);
        Assert.Throws<UsageException>(() => command.Run(arguments));
        return [.. arguments.Known.Select(option => option.Split(' ')[0])];
    }

    private static string FindGuide()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "docs", "operating.md"))) folder = folder.Parent!;
        return Path.Combine(folder.FullName, "docs", "operating.md");
    }

    [GeneratedRegex(@"\./play(?: ([a-z]+))?([^#`]*)")]
    private static partial Regex Example();

    [GeneratedRegex(@"--[a-z][a-z-]*")]
    private static partial Regex Option();
}
