/*
 * Drives ReconnectionViewUpdater through simulated time and looks at which of its two popups is
 * shown. Pass reports one connection state for a number of seconds and returns the verdict of the
 * last frame. The tests fix three points of a lasting gap: nothing is shown after 3 seconds, the
 * progress popup is there after 8 and the question has replaced it after 20.
 */
using Client.Screens;
using Client.Startup;
using Client.Support;
using Client.View;
using Engine;
using Session.Models;

namespace Client.Tests.View;

/// <summary>The backend is gone while a screen of the lobby is open.</summary>
public sealed class ReconnectionTests : IDisposable
{
    private const double Step = 0.1;

    private readonly Runtime _runtime = new();
    private readonly IMetaNoConnectionPopup _question = ScreenStandIn.Create<IMetaNoConnectionPopup>();
    private readonly IMetaReconnectionPopup _progress = ScreenStandIn.Create<IMetaReconnectionPopup>();
    private readonly Model _model = new();
    private readonly ReconnectionViewUpdater _updater;

    public ReconnectionTests() => _updater = new ReconnectionViewUpdater(
        _question, _progress, new WindowsStack(new WindowFactory([typeof(WindowsStack).Assembly], false)), new FakeSupportWrapper());

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void AShortGapIsNotSpokenOf()
    {
        // The lobby is held up although no popup says so yet.
        Assert.False(Pass(3, isConnected: false));
        Assert.False(_progress.IsShown || _question.IsShown);
        Assert.True(Pass(Step, isConnected: true));
    }

    [Fact]
    public void ALongerOneIsExplainedAndEndsByItself()
    {
        Pass(8, isConnected: false);
        Assert.True(_progress.IsShown);
        // Only the last frame of this second is judged, so the lobby need not go on in the very
        // first one.
        Assert.True(Pass(1, isConnected: true));
        Assert.False(_progress.IsShown || _question.IsShown);
    }

    [Fact]
    public void ABackendThatStaysAwayLeadsToAQuestionWhoseAnswerTriesAgain()
    {
        Pass(20, isConnected: false);
        Assert.True(_question.IsShown && !_progress.IsShown);
        _runtime.Step(Step);
        // The answer of the player starts a new attempt: the question gives way to the progress
        // popup although the backend is still away.
        _question.Reconnect.Set();
        Pass(Step, isConnected: false);
        Assert.True(_progress.IsShown && !_question.IsShown);
        Assert.True(Pass(1, isConnected: true));
    }

    [Fact]
    public void ABackendThatComesBackAnswersTheQuestion()
    {
        Pass(20, isConnected: false);
        Assert.True(_question.IsShown);
        Assert.True(Pass(1, isConnected: true));
        Assert.False(_progress.IsShown || _question.IsShown);
    }

    /// <returns>Whether the lobby goes on in the last frame.</returns>
    private bool Pass(double seconds, bool isConnected)
    {
        _model.IsConnected = isConnected;
        var goesOn = false;
        // Only the updater is told of the time, the runtime stands still. Adding 0.1 is not exact:
        // ten steps give slightly less than 1, so Pass(1) runs eleven frames.
        for (var passed = 0.0; passed < seconds; passed += Step) goesOn = _updater.IsConnected(_model, Step);
        return goesOn;
    }

    private sealed class Model : ApplicationModelState
    {
        public bool IsConnected { get; set; }

        /// <summary>
        /// The updater gets to know the connection only through this state, which is worked out
        /// anew on each reading.
        /// </summary>
        public override ApplicationState State => IsConnected ? ApplicationState.Idle : ApplicationState.ConnectingToMeta;
    }
}
