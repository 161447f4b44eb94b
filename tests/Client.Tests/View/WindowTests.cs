/*
 * Checks real screens, made from a small greeting template, together with the window stack, the
 * window factory and the back key. ScreenFixture serves the template, simulates clicks and frames,
 * and collects the errors that the tests compare. Signals such as Ok and Close last for one frame,
 * so the tests read them inside the click callback or right after the key is played.
 */
using System.Numerics;
using Client.Screens;
using Client.Testing;
using Client.View;
using Engine;

namespace Client.Tests.View;

public sealed class WindowTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void AClickOnAButtonIsHeardInThatFrameOnly()
    {
        var popup = new GreetingPopup(_fixture.Serve(("greeting.prefab", ScreenFixture.GreetingTemplate)), _fixture);
        Assert.True(popup.IsReady);
        popup.Show();
        var heard = 0;

        // Asking twice in one condition proves that TryGet does not use the click up: it stays
        // true for the whole frame.
        _fixture.Click(new Vector2(640, 360), () => heard += popup.Ok.TryGet() && popup.Ok.TryGet() ? 1 : 0);
        Assert.Equal(1, heard);
        _fixture.Runtime.Step(0.02);
        Assert.False(popup.Ok.TryGet());

        // This point lies beside the button, so the count must stay at 1.
        _fixture.Click(new Vector2(900, 360), () => heard += popup.Ok.TryGet() ? 1 : 0);
        Assert.Equal(1, heard);
    }

    [Fact]
    public void ScreensOfATemplateAloneAreMadeAnewForEachViewState()
    {
        var templates = _fixture.Serve(("greeting.prefab", ScreenFixture.GreetingTemplate));
        var stack = new WindowsStack(new WindowFactory(_fixture.Types.Assemblies, false, templates, _fixture));
        var popup = stack.RegisterPopupViewForUsage("greeting.prefab", true);
        var window = stack.RegisterWindowViewForUsage("greeting.prefab", false);
        stack.ApplyStackWhenWindowsAreReady();
        // The window is shown as soon as the stack is applied; the popup lies above it, though
        // registered first, and waits hidden.
        Assert.Equal((true, 0, false, 1), (window.IsShown, window.Layer, popup.IsShown, popup.Layer));
        // Only the visible window's button is found, as the hidden popup's is not active.
        Assert.Single(_fixture.UiRoot.GetComponentsInChildren<Button>());

        var next = stack.RegisterWindowViewForUsage("greeting.prefab", false);
        stack.ApplyStackWhenWindowsAreReady();
        // The same template name gives a new window here, and the old one is hidden when the next
        // stack is applied.
        Assert.Equal((false, true), (window.IsShown, next.IsShown));
    }

    [Fact]
    public void AStateThatAsksForTwoDialogsGetsTwo()
    {
        var templates = _fixture.Serve(("greeting.prefab", ScreenFixture.GreetingTemplate));
        var stack = new WindowsStack(new WindowFactory([typeof(IGreetingPopup).Assembly], false, templates, _fixture));
        var first = stack.RegisterPopupForUsage<IGreetingPopup>();
        stack.ApplyStackWhenWindowsAreReady();

        // The first request after an apply takes over the dialog of the last state; the second
        // finds it taken and gets a new one.
        var (leave, delete) = (stack.RegisterPopupForUsage<IGreetingPopup>(), stack.RegisterPopupForUsage<IGreetingPopup>());
        stack.ApplyStackWhenWindowsAreReady();
        Assert.Same(first, leave);
        Assert.NotSame(leave, delete);
        // Two dialogs of one type must not share their signals, or agreeing to one would also
        // agree to the other.
        leave.Ok.Set();
        Assert.False(delete.Ok.TryGet());
    }

    [Fact]
    public void AMissingTemplateIsOneErrorAndTheScreenStillWorks()
    {
        // Nothing is served, so the popup has to make do without its template.
        var popup = new GreetingPopup(_fixture.Serve(), _fixture);
        // Asked twice on purpose: the missing file must be reported once, not once for each
        // question.
        Assert.True(popup.IsReady && popup.IsReady);
        popup.Show();
        _fixture.Runtime.Step(0.02);

        Assert.Contains("greeting.prefab: there is no such file", Assert.Single(_fixture.Errors));
        var button = _fixture.UiRoot.GetComponentInChildren<Button>();
        Assert.NotNull(button);
        // The substitute button's place is not fixed by a template, so the click goes to the
        // middle of its bounds: X and Y are one corner, Z and W the opposite one.
        var bounds = button.Rect!.ScreenBounds;
        var heard = false;
        _fixture.Click(new Vector2((bounds.X + bounds.Z) / 2, (bounds.Y + bounds.W) / 2), () => heard = popup.Ok.TryGet());
        Assert.True(heard);
    }

    [Fact]
    public void TheBackKeyClosesWhatWasOpenedLast()
    {
        var provider = _fixture.Serve(("greeting.prefab", ScreenFixture.GreetingTemplate));
        var (first, second) = (new GreetingPopup(provider, _fixture), new GreetingPopup(provider, _fixture));
        Assert.True(first.IsReady && second.IsReady);
        first.Show();
        second.Show();

        Assert.Equal((false, true), Back());
        // Nobody hid it: the key stays with it.
        Assert.Equal((false, true), Back());
        first.Hide();
        // The first popup was not on top, so hiding it leaves the key with the second.
        Assert.Equal((false, true), Back());
        second.Hide();
        // With both hidden there is nothing left to close, and playing the last action must do no
        // harm.
        Assert.Equal((false, false), Back());

        (bool First, bool Second) Back()
        {
            // The step ends the Close signal of the previous press, so the result speaks of this
            // press alone.
            _fixture.Runtime.Step(0.02);
            WindowActionsStack.PlayLast();
            return (first.Close.TryGet(), second.Close.TryGet());
        }
    }

    [Fact]
    public void TheFactoryGivesEachScreenWhatItAsksForAndAnswersForTheRest()
    {
        var provider = _fixture.Serve(("greeting.prefab", ScreenFixture.GreetingTemplate));
        // The number 255 is there for the DatabaseWindow, which asks for an IFormattable; its name
        // "FF" below is 255 in hexadecimal and proves that the number arrived.
        var factory = new WindowFactory([typeof(DatabaseWindow).Assembly], true, provider, _fixture, 255);

        var window = factory.CreateWindow<IDatabaseWindow>();
        Assert.Equal("FF", Assert.IsType<DatabaseWindow>(window).Name);
        Assert.NotSame(window, factory.CreateWindow<IDatabaseWindow>());
        Assert.True(((IWindow)factory.CreateWindow<IUnbuiltWindow>()!).IsReady);
        Assert.Empty(_fixture.Errors);

        Assert.Null(factory.CreateWindow<ISettingsWindow>());
        // Without the 255 the window's need cannot be met. The caller still gets a window that is
        // not null, and the error names the missing type.
        var poor = new WindowFactory([typeof(DatabaseWindow).Assembly], true, provider, _fixture);
        Assert.NotNull(poor.CreateWindow<IDatabaseWindow>());
        Assert.Equal(
            ["WindowFactory - Cant find window with type = Client.Screens.ISettingsWindow",
             "DatabaseWindow can't be made: nobody gave the window factory a IFormattable."],
            _fixture.Errors);
    }
}
