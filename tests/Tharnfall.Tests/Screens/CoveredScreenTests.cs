using Client.Samples;
using Engine;
using Tharnfall.Commands;

namespace Tharnfall.Tests;

/// <summary>
/// Whatever covers a screen for a while, and whatever its window was before: in the end it looks as if nothing had been, and all of it can
/// be pressed.
/// </summary>
public sealed class CoveredScreenTests
{
    /// <summary>Seconds. A countdown that stands still under the cover shows the same number then.</summary>
    private const double Length = 6.7;

    private static readonly IReadOnlyDictionary<string, ScreenSample> Samples = ScreenSample.Find(ContentCommand.Types.Assemblies);

    public static TheoryData<string> Names => [.. Samples.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void AScreenComesBackAsItWouldHaveBeen(string sample)
    {
        var expected = Look(sample);
        // In its first frame, and in the middle of its movements.
        foreach (var moment in (double[])[0, 0.2]) Compare($"Covered after {moment} s", Look(sample, moment));
        Compare("Opened in a small window", Look(sample, isSmallFirst: true));

        void Compare(string what, HashSet<string> seen)
        {
            var wrong = expected.Except(seen).Select(static part => "gone: " + part)
                .Concat(seen.Except(expected).Select(static part => "still there: " + part));
            Assert.True(expected.SetEquals(seen), $"{what}:\n{string.Join('\n', wrong)}");
        }
    }

    /// <summary>What can be pressed and read in the end.</summary>
    private static HashSet<string> Look(string sample, double? coveredAt = null, bool isSmallFirst = false)
    {
        using var screens = isSmallFirst ? new StagedScreens(640, 360) : new StagedScreens();
        Samples[sample].Show(screens.Stage);
        if (isSmallFirst)
        {
            screens.Wait(2);
            screens.Runtime.Screen.Resize(1280, 720);
        }

        if (coveredAt is { } moment)
        {
            screens.Wait(moment);
            var root = screens.UiRoot.Transform;
            var covered = Enumerable.Range(0, root.ChildCount).Select(child => root.GetChild(child).SceneObject)
                .Where(static screen => screen.Active).ToList();
            foreach (var screen in covered) screen.Active = false;
            screens.Wait(0.5);
            foreach (var screen in covered) screen.Active = true;
        }

        screens.Wait(Length - screens.Runtime.Clock.UnscaledTime);
        var buttons = screens.UiRoot.GetComponentsInChildren<Button>().Where(static button => button.IsInteractable);
        return [.. buttons.Select(SampleTests.PathOf), .. screens.FindTexts()];
    }
}
