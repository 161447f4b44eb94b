using System.Numerics;
using Client.Kit;
using Client.Samples;
using Client.Screens;
using Engine;
using Tharnfall.Commands;
using Tharnfall.Gallery;

namespace Tharnfall.Tests;

/// <summary>
/// Every screen that the gallery has, in four windows and both languages: a class for each window, so that they are tested side by side.
/// </summary>
public abstract class SampleTests(int width, int height)
{
    private static readonly IReadOnlyDictionary<string, ScreenSample> Samples = ScreenSample.Find(ContentCommand.Types.Assemblies);

    public static MatrixTheoryData<string, string> Screens => new(
        [.. Samples.Keys, "hud", .. OverlayStage.Names, .. DialogStage.Names, .. TeachingStage.Names, .. ResultStage.Names],
        ["German", "English"]);

    [Theory]
    [MemberData(nameof(Screens))]
    public void AScreenHasNoErrorsAndAllOfItCanBeReadAndPressed(string name, string language)
    {
        using var screens = new StagedScreens(width, height, language);
        if (Samples.TryGetValue(name, out var sample)) sample.Show(screens.Stage);
        else screens.Exhibit(name);
        screens.Wait(3);

        Assert.Equal("", string.Join('\n', screens.Errors));
        var cut = screens.UiRoot.GetComponentsInChildren<Text>().Where(text => IsFull(text, screens)).Union(screens.FindCut())
            .Select(text => $"cut: \"{text.Value}\" in {PathOf(text)}");
        // The gallery shows some popups over the button that opens them.
        var hidden = screens.UiRoot.GetComponentsInChildren<Button>().Where(button => sample is not null && IsOutOfReach(button))
            .Select(button => "out of reach: " + PathOf(button));
        var greedy = screens.UiRoot.GetComponentsInChildren<Button>().Where(TakesClicksFromCard)
            .Select(button => "takes the clicks of its card: " + PathOf(button));
        var overlaps = screens.FindOverlaps()
            .Select(pair => $"written into each other: \"{pair.Below.Value}\" and {PathOf(pair.Above)}");
        var missing = screens.UiRoot.GetComponentsInChildren<Text>().Where(static text => text.Value.Contains("KEY NOT FOUND"))
            .Select(text => $"without words: {PathOf(text)}");
        var spoilt = OtherLanguage.FindSpoilt(screens.UiRoot).Select(static text => "spoilt by another language: " + text);
        // Where dots take a dialog's buttons' place, they are no part of its body.
        var dialogs = screens.UiRoot.GetComponentsInChildren<UniversalPopupWidget>()
            .Where(static dialog => dialog.SecondButton.IsActiveAndEnabled);
        var empty = screens.UiRoot.GetComponentsInChildren<PopupBody>().Concat<Component>(dialogs).Where(screens.HasEmptyThird)
            .Select(popup => "a third is empty: " + PathOf(popup));
        // All of them, where an equality would tell only the first.
        var wrong = string.Join('\n', cut.Concat(hidden).Concat(greedy).Concat(overlaps).Concat(missing).Concat(spoilt).Concat(empty));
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

    private static bool IsFull(Text text, StagedScreens screens) =>
        text.IsActiveAndEnabled && !text.Characters.IsEmpty && text.Alpha > 0 && text.Transform.WorldScale.X > 0.01f && !screens.Fits(text);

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

public sealed class LargeWindowSampleTests() : SampleTests(1920, 1080);

public sealed class SmallWindowSampleTests() : SampleTests(640, 360);

public sealed class SquareWindowSampleTests() : SampleTests(800, 600);

public sealed class TallWindowSampleTests() : SampleTests(720, 1280);
