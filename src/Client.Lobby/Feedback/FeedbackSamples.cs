using Client.Samples;

namespace Client.Lobby;

/// <summary>The first question.</summary>
public sealed class FeedbackSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        stage.Open<IFeedbackWindow>();
        stage.FindButton("Start").Clicked.Invoke();
    }
}
