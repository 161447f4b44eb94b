using Client.Screens;
using Client.Sheets;
using Engine;
using VX.NativeServices;

namespace Tharnfall.Tests;

/// <summary>The sheet on which the device's services ask, with the game's own letters.</summary>
public sealed class DeviceSheetTests : IDisposable
{
    private readonly StagedScreens _screens = new();

    public static TheoryData<SheetQuestion, bool> Questions { get; } = new()
    {
        { new SheetQuestion("Your age", "Are you 18 or older?", "Yes", "No"), false },
        {
            new SheetQuestion(
                "Your privacy", "You decide how the game may use what it knows about you.", "Save", "Accept all", "Decline all")
            {
                Toggles = [("Advertisements", true), ("Advertisements that suit me", false), ("Statistics", false)],
            },
            false
        },
        { new SheetQuestion("Your account", string.Join(' ', Enumerable.Repeat("With a name you find your creatures again.", 5)),
            "Sign in", "Not now") { Field = "" }, false },
        { new SheetQuestion("Before you play",
            string.Join("\n\n", Enumerable.Repeat("Other players see your name and your creatures.", 40)), "I agree", "I don't"), true },
        { new SheetQuestion(
            "Support", string.Join('\n', Enumerable.Repeat("– Your creature is in the bag.", 40)), "Send", "Cancel") { Field = "" }, true },
    };

    public void Dispose()
    {
        Assert.Empty(_screens.Errors);
        _screens.Dispose();
    }

    /// <summary>Nobody agrees to what he could not read.</summary>
    [Theory]
    [MemberData(nameof(Questions), DisableDiscoveryEnumeration = true)]
    public void WhatTheWindowHasNoRoomForScrollsAboveTheButtons(SheetQuestion question, bool scrolls)
    {
        var sheet = _screens.Stage.OpenTemplate<DeviceSheet>(DeviceSheet.FileName);
        _ = sheet.Ask(question);
        _screens.Wait(0.2);
        var parts = sheet.GetComponentInChildren<ScrollView>()!;
        Assert.Equal(scrolls, parts.ShownShare.Y < 0.999f);
        Assert.All<Component>([.. sheet.SceneObject.GetComponentsInChildren<UniversalButtonWidget>(),
            .. sheet.SceneObject.GetComponentsInChildren<InputField>()], fixedPart =>
            Assert.True(fixedPart.Rect!.ScreenBounds is { Y: >= 0 } bounds && bounds.W <= parts.Rect!.ScreenBounds.Y));
        Assert.True(!scrolls || parts.NormalizedPosition.Y > 0.99f, "It does not begin with its first line.");
    }
}
