using System.Numerics;
using Client.Samples;
using Engine;
using Tharnfall.Commands;

namespace Tharnfall.Tests;

/// <summary>
/// Every screen that has a sample, in a large, a small and a tall window: a class for each, so that they are tested side by side.
/// </summary>
public abstract class SampleTests(int width, int height, string language)
{
    private static readonly IReadOnlyDictionary<string, ScreenSample> Samples = ScreenSample.Find(ContentCommand.Types.Assemblies);

    public static TheoryData<string> Names => [.. Samples.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void AScreenHasNoErrorsAndAllOfItCanBeReadAndPressed(string sample)
    {
        using var screens = new StagedScreens(width, height, language);
        Samples[sample].Show(screens.Stage);
        screens.Wait(3);

        Assert.Equal("", string.Join('\n', screens.Errors));
        var cut = screens.UiRoot.GetComponentsInChildren<Text>().Where(text => IsCut(text, screens))
            .Select(text => $"cut: \"{text.Value}\" in {PathOf(text)}");
        var hidden = screens.UiRoot.GetComponentsInChildren<Button>().Where(IsOutOfReach)
            .Select(button => "out of reach: " + PathOf(button));
        var greedy = screens.UiRoot.GetComponentsInChildren<Button>().Where(TakesClicksFromCard)
            .Select(button => "takes the clicks of its card: " + PathOf(button));
        var overlaps = screens.FindOverlaps()
            .Select(pair => $"written over each other: \"{pair.Below.Value}\" and \"{pair.Above.Value}\" in {PathOf(pair.Above)}");
        var missing = screens.UiRoot.GetComponentsInChildren<Text>().Where(static text => text.Value.Contains("KEY NOT FOUND"))
            .Select(text => $"without words: {PathOf(text)}");
        var spoilt = OtherLanguage.FindSpoilt(screens.UiRoot).Select(static text => "spoilt by another language: " + text);
        // All of them, where an equality would tell only the first.
        var wrong = string.Join('\n', cut.Concat(hidden).Concat(greedy).Concat(overlaps).Concat(missing).Concat(spoilt));
        Assert.True(wrong.Length == 0, wrong);

        // What a screen has borrowed and takes along when it ends would be made anew for the next one, and its pool would remember it for
        // ever.
        screens.Stage.Leave();
        screens.Wait(2);
        screens.Stage.Pools.CheckGiven();
        Assert.Equal("", string.Join('\n', screens.Errors));
    }

    private static bool IsListed(Component part) => part.SceneObject.GetComponentInParent<ScrollView>() is not null;

    internal static string PathOf(Component part)
    {
        var path = part.Name;
        for (var at = part.Transform.Parent; at is not null; at = at.Parent) path = $"{at.Name}/{path}";
        return path;
    }

    private static bool IsCut(Text text, StagedScreens screens)
    {
        if (!text.IsActiveAndEnabled || text.Characters.IsEmpty || text.Transform.WorldScale.X < 0.01f) return false;
        var (bounds, screen) = (text.Rect!.ScreenBounds, screens.Runtime.Screen);
        var isOutside = bounds.X < -1 || bounds.Y < -1 || bounds.Z > screen.Width + 1 || bounds.W > screen.Height + 1;
        return !screens.Fits(text) || (isOutside && !IsListed(text));
    }

    /// <summary>Nothing comes of a click on it, and beside it something does.</summary>
    private static bool TakesClicksFromCard(Button button)
    {
        var bounds = button.Rect!.ScreenBounds;
        return !Hears(button) && Hears(button.Transform.Parent?.SceneObject.GetComponentInParent<Button>())
            && button.Runtime.Pointers.HitTest(new Vector2(bounds.X + bounds.Z, bounds.Y + bounds.W) / 2)?.SceneObject
                .GetComponentInParent<Button>() == button;
    }

    private static bool Hears(Button? button) => button is { IsActiveAndEnabled: true, IsInteractable: true, Clicked.HasListeners: true };

    /// <summary>What a list has further down is reached by scrolling.</summary>
    private static bool IsOutOfReach(Button button)
    {
        if (!Hears(button) || IsListed(button)) return false;
        // Nobody presses what lies beside the window.
        var screen = button.Runtime.Screen;
        var bounds = Vector4.Clamp(
            button.Rect!.ScreenBounds, Vector4.Zero, new Vector4(screen.Width, screen.Height, screen.Width, screen.Height));
        // What fills the window is pressed beside all that lies on it.
        var edge = bounds == new Vector4(0, 0, screen.Width, screen.Height) ? 0.01f : 0.1f;
        for (var x = edge; x < 1; x += 0.2f)
        {
            for (var y = edge; y < 1; y += 0.2f)
            {
                var point = new Vector2(float.Lerp(bounds.X, bounds.Z, x), float.Lerp(bounds.Y, bounds.W, y));
                if (button.Runtime.Pointers.HitTest(point)?.SceneObject.GetComponentInParent<Button>() == button) return false;
            }
        }

        return true;
    }
}

public sealed class LargeWindowSampleTests() : SampleTests(1920, 1080, "German");

public sealed class SmallWindowSampleTests() : SampleTests(640, 360, "German");

public sealed class TallWindowSampleTests() : SampleTests(720, 1280, "German");

/// <summary>German words are longer, but not all of them.</summary>
public sealed class EnglishSampleTests() : SampleTests(640, 360, "English");
