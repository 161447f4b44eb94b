/*
 * Checks the debug menu's slider and windows. Their prefabs come from a DMenuResources component
 * that each test creates first, either with a template built by hand or with the real one from the
 * content folder. The windows are then made, folded and closed through DMenu, and runtime steps
 * let the changes take effect.
 */
using System.Numerics;
using Client.Cheats;
using Engine;

namespace Client.Tools.Tests;

public sealed class DMenuTests
{
    /// <summary>A slider from 1 to 500 reports each new value once.</summary>
    [Theory]
    [InlineData(0, 25, 38, 25)]
    [InlineData(0, 25, 2, 1)]
    [InlineData(10, 0, 38, 41)]
    [InlineData(0, 0, 900, 500)]
    public void ASliderKeepsToItsSteps(float step, float snap, float moved, float expected)
    {
        using var runtime = new Runtime();
        var template = new SceneObject("Number");
        new SceneObject("Slider", template.Transform).AddComponent<Slider>();
        // Has to exist before the slider is made, since this is where the slider's prefab comes
        // from.
        new SceneObject("Resources").AddComponent<DMenuResources>().sliderPrefab = template;
        var values = new List<float>();

        var slider = new DSlider(new SceneObject("Menu"), "Distance", 37, 1, 500, values.Add);
        // The value is set twice, but may be reported once. Changing the step or the snap reports
        // nothing by itself, even where 37 does not fit it.
        slider.StepValue(step).SnapValue(snap).SetValue(moved).SetValue(moved);

        // The starting 37 is reported too. Steps count from the minimum: with a step of 10 the
        // places are 1, 11, 21, 31, 41, so 38 goes to 41. A snap counts from zero: 38 goes to 25,
        // while 2 goes to 0 and is raised to the minimum of 1. Without either, 900 is cut to 500.
        Assert.Equal([37, expected], values);
    }

    [Fact]
    public void AMenuClosesWithWhatWasOpenedFromIt()
    {
        using var runtime = new Runtime();
        var template = new SceneObject("Window");
        template.AddComponent<Canvas>();
        foreach (var part in (ReadOnlySpan<string>)["Root", "Area", "ResizeArea", "TitleBar"])
            new SceneObject(part, template.Transform).AddComponent<RectTransform>();
        foreach (var part in (ReadOnlySpan<string>)["CloseButton", "MinimizeButton"])
            new SceneObject(part, template.Transform).AddComponent<Button>();
        new SceneObject("Resources").AddComponent<DMenuResources>().viewPrefab = template;
        var menu = DMenu.Create("Cheats");
        var group = DMenu.Create("Graphics").SetParent(menu);
        var dialog = DMenu.Create("Choice").SetParent(group);

        // Only the outermost menu is closed; the dialog is two levels down, so closing has to pass
        // through the group.
        menu.Close();
        runtime.Step(0.1);

        Assert.All([menu, group, dialog], static window => Assert.True(window.Self.IsDestroyed));
    }

    /// <summary>Also after it was moved, and in a window of another shape.</summary>
    [Fact]
    public void AMinimizedMenuComesBackWhereItWasFolded()
    {
        using var runtime = new Runtime();
        var types = new TypeCatalog(typeof(Text).Assembly, typeof(CheatWindow).Assembly);
        var content = new ContentLibrary(types, FolderSource.FindAbove("content")) { HasPictures = false };
        new SceneObject("Resources").AddComponent<DMenuResources>().viewPrefab = content.Load<SceneObject>("debugmenu.prefab");
        var menu = DMenu.Create("Cheats");
        // The second round starts from another place and a window height of 720, so a folded
        // position remembered from the first round would show up as a distance.
        foreach (var (x, height) in (ReadOnlySpan<(int, int)>)[(100, 960), (300, 720)])
        {
            menu.SetPosition(x, 20, 1000, 500);
            var minimize = FindButton();
            minimize.Click();
            // The window changes its shape while the menu is folded.
            runtime.Screen.Resize(1280, height);
            runtime.Step(0.1);
            // Two different buttons are compared: the one that folded the menu and the one that
            // now unfolds it must cover the same spot.
            Assert.InRange(Vector4.Distance(minimize.Rect!.ScreenBounds, FindButton().Rect!.ScreenBounds), 0, 0.1f);

            FindButton().Click();
            runtime.Step(0.1);
            Assert.Same(minimize, FindButton());
        }

        // Finds the first active button, so the answer changes with the menu: folded, it is the
        // one that brings it back.
        Button FindButton() => menu.Self.GetComponentInChildren<Button>()!;
    }
}
