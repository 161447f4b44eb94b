using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class FeedbackTests
{
    /// <summary>Whether he pressed the last button or the back key.</summary>
    [Theory]
    [InlineData(true, "1")]
    [InlineData(false, "0")]
    public void AnswersAreSentOnceHoweverThePlayerLeaves(bool isCompleted, string told)
    {
        using var place = new PlaceFixture<FeedbackViewState>(new TestCatalog(), static args => new FeedbackViewState(args));
        place.Answer<IFeedbackWindow>(nameof(IFeedbackWindow.IsCompleted), isCompleted);
        place.Answer<IFeedbackWindow>(nameof(IFeedbackWindow.Data), new FeedbackAnswerData[] { new("Which creature?", "3", 1) });
        place.Return(static args => new FeedbackViewState(args));
        var report = Assert.Single(place.Reports, static line => line.StartsWith("user_survey", StringComparison.Ordinal));
        Assert.Contains($"survey_complete={told} ", report);
    }
}
