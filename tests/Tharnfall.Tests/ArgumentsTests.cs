using Tharnfall.Commands;

namespace Tharnfall.Tests;

public sealed class ArgumentsTests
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

    [Theory]
    [InlineData("--sed", "7")]
    [InlineData("--seed")]
    [InlineData("--seed", "seven")]
    [InlineData("--seed", "-1")]
    public void AMistakeIsAnError(params string[] line)
    {
        var arguments = new Arguments(line);
        Assert.Throws<UsageException>(() =>
        {
            arguments.Number("seed", 1);
            arguments.End();
        });
    }
}
