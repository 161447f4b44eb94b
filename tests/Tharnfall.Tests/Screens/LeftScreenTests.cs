using Client.Samples;
using Tharnfall.Commands;

namespace Tharnfall.Tests;

public sealed class LeftScreenTests
{
    private static readonly IReadOnlyDictionary<string, ScreenSample> Samples = ScreenSample.Find(ContentCommand.Types.Assemblies);

    public static TheoryData<string> Names => [.. Samples.Keys];

    /// <summary>What ends with a screen is made anew for the next one, and its pool remembers it for ever.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void AScreenThatEndsHasReturnedAllThatItBorrowed(string sample)
    {
        using var screens = new StagedScreens();
        Samples[sample].Show(screens.Stage);
        screens.Wait(1);
        screens.Stage.Leave();
        screens.Wait(2);
        screens.Stage.Pools.CheckGiven();

        Assert.Equal("", string.Join('\n', screens.Errors));
    }
}
