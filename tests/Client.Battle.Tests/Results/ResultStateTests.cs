using Client.Testing;
using Engine;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Players;
using Nexarch.Serialization;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Client.Battle.Tests;

/// <summary>From the last shot to the way on, with every kind of answer that a backend may give.</summary>
public sealed class ResultStateTests : IDisposable
{
    private readonly ResultFixture _fixture = new();

    private MadeUpBackend Backend => _fixture.Backend;

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void WithoutABackendTheTablesStayUntilThePlayerGoesOn()
    {
        _fixture.Enter(new MadeUpMeta());
        _fixture.Press(Key.Space);
        Assert.False(_fixture.ShowsResults);
        _fixture.Wait(2);
        Assert.InRange(_fixture.TimeScale, 0.1, 0.9);
        _fixture.Press(Key.Space);
        Assert.True(_fixture.ShowsResults && !_fixture.HasLeft);
        Assert.Equal(0.01, _fixture.TimeScale, 3);

        // There is no second page, and nothing to wait for.
        _fixture.Press(Key.Tab);
        _fixture.Wait(15);
        var words = ResultFixture.Words(_fixture.Screen);
        Assert.StartsWith("Victory | 1000 | 742 | The score is reached | Your team | 1 | 2 | Runa | 9 | 2 | 6 | 2 |", words);
        Assert.EndsWith("Pavel | 2 | 7 | 3 | Kills | Deaths | Assists | Continue | Space", words);
        _fixture.Click(_fixture.Screen.Continue);
        Assert.True(_fixture.HasLeft);
        Assert.Equal(1, _fixture.TimeScale);
        Assert.Empty(_fixture.Errors);
    }

    /// <summary>The answer came meanwhile, and is only heard after that frame.</summary>
    [Fact]
    public void WhoseGameHangsAtTheEndStillSeesTheResults()
    {
        var answer = new TaskCompletionSource<GameResult?>();
        Backend.Results.Enqueue(answer.Task);
        _fixture.Enter();
        _fixture.Runtime.Step(15);
        _fixture.Wait(0.05);
        Assert.False(_fixture.HasLeft);
        answer.SetResult(_fixture.Result.GameResult);
        _fixture.Wait(8);
        Assert.True(_fixture.ShowsResults);
        Assert.Empty(_fixture.Errors);
    }

    [Fact]
    public void WhoPressesWhileABackendAnswersLateStillSeesTheResults()
    {
        var answer = new TaskCompletionSource<GameResult?>();
        Backend.Results.Enqueue(answer.Task);
        _fixture.Videos.IsAvailable = false;
        _fixture.Enter();
        _fixture.Wait(2);
        _fixture.Press(Key.Space);
        Assert.False(_fixture.ShowsResults);

        answer.SetResult(_fixture.Result.GameResult);
        _fixture.Wait(0.05);
        _fixture.Runtime.Input.SetKey(Key.Space, true);
        _fixture.Show(0.8);

        Assert.True(_fixture.ShowsResults && !_fixture.HasLeft);
    }

    /// <param name="firstFrame">Of the results, in seconds.</param>
    /// <param name="key">Ends the banner too.</param>
    [Theory]
    [InlineData(0.05, Key.Enter)]
    [InlineData(0.8, Key.Enter)]
    [InlineData(0.05, Key.Escape)]
    public void WhoPressesTwiceToEndTheBannerStillSeesTheResults(double firstFrame, Key key)
    {
        _fixture.Enter(new MadeUpMeta());
        _fixture.Wait(2);
        _fixture.Runtime.Input.SetKey(Key.Space, true);
        _fixture.Wait(0.05);
        _fixture.Runtime.Input.SetKey(key, true);
        _fixture.Show(firstFrame);
        _fixture.Runtime.Input.SetKey(key, false);
        _fixture.Wait(0.1);

        Assert.True(_fixture.ShowsResults && !_fixture.HasLeft);
        _fixture.Wait(0.5);
        _fixture.Press(key);
        Assert.True(_fixture.HasLeft);
    }

    [Fact]
    public void TheBackKeyClosesANoteBeforeTheResults()
    {
        _fixture.Open();
        _fixture.Screen.LeagueWidget.Button.Click();
        _fixture.Videos.IsAvailable = false;
        Assert.True(_fixture.Screen.LeagueTooltip.SceneObject.Active);
        _fixture.Press(Key.Escape);
        Assert.False(_fixture.Screen.LeagueTooltip.SceneObject.Active || _fixture.HasLeft);
        _fixture.Press(Key.Escape);
        Assert.True(_fixture.HasLeft);
    }

    [Fact]
    public void ALateAnswerKeepsTheBannerUpAndStillFindsWhoHasLeft()
    {
        var answer = new TaskCompletionSource<GameResult?>();
        Backend.Results.Enqueue(answer.Task);
        _fixture.Enter();
        _fixture.Gameplay.State = GameplayModelState.Idle;
        _fixture.Wait(9);
        Assert.False(_fixture.ShowsResults);
        answer.SetResult(_fixture.Result.GameResult);
        _fixture.Wait(5);
        Assert.True(_fixture.ShowsResults && !_fixture.Windows.Overlays.MatchResult.IsShown);
        _fixture.Press(Key.Tab);
        Assert.EndsWith("Pavel | 2 | 7 | 3 | -19", ResultFixture.Words(_fixture.Screen.Statistic.EnemyRootElements));
        Assert.Equal(["get"], Backend.Calls);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WithoutAnAnswerThePlayerGoesOnAndALaterOneIsDropped(bool hasResult)
    {
        var (result, snapshot) = (new TaskCompletionSource<GameResult?>(), new TaskCompletionSource<MetaResponse>());
        if (!hasResult) Backend.Results.Enqueue(result.Task);
        Backend.Snapshot = snapshot.Task;
        _fixture.Enter();
        _fixture.Wait(9.8);
        Assert.False(_fixture.HasLeft);
        _fixture.Wait(0.4);
        Assert.True(_fixture.HasLeft);
        result.SetResult(_fixture.Result.GameResult);
        snapshot.SetResult(new MetaResponse(_fixture.Result.After));
        _fixture.Wait(1);
        Assert.False(_fixture.ShowsResults);
    }

    [Fact]
    public void FailedAttemptsAreRepeatedEachSecondAndPayNothingTwice()
    {
        Backend.Results.Enqueue(Task.FromException<GameResult?>(new TimeoutException()));
        Backend.Results.Enqueue(Task.FromResult<GameResult?>(new GameResult([])));
        // This one fails half way through the screen, when rewards, team and cards are there.
        var scoreline = _fixture.Result.Scorelines["Pavel"];
        scoreline.Remove("place_in_team", out var place);
        Backend.Results.Enqueue(Task.FromResult<GameResult?>(_fixture.Result.GameResult));
        scoreline["place_in_team"] = place!;
        _fixture.Enter();
        _fixture.Wait(2.5);
        Assert.Equal(3, Backend.Calls.Count);
        _fixture.Wait(6);

        var screen = _fixture.Screen;
        Assert.Equal(4, Backend.Calls.Count);
        Assert.Contains(_fixture.Errors, error => error.Contains("Can't find result for Runa"));
        Assert.Equal("Watch a video | 930 | 6", ResultFixture.Words(screen.PostCombatRewardWidget.WatchAdButton));
        Assert.Equal((5, 5), (screen.RewardCardSpawnRoot.Children.Length, screen.TeamPanelElements.Children.Length));
        Assert.Equal(3, screen.Statistic.AllyRootElements.Children[0].SceneObject.GetComponentsInChildren<MedalWidget>(true).Count() - 1);
    }

    [Fact]
    public void ARefusedSnapshotStillShowsWhatTheMatchHasPaid()
    {
        Backend.Snapshot = Task.FromResult(MetaResponse.Failure);
        _fixture.Open();
        Assert.Equal("1860 | 12 | 1", ResultFixture.Words(_fixture.Screen.PostCombatRewardWidget));
        Assert.Equal("Level | 22 | 50/250 XP", ResultFixture.Words(_fixture.Screen.ExpWidget));
        _fixture.Press(Key.Enter);
        Assert.True(_fixture.HasLeft);
    }

    [Fact]
    public void ALocalResultIsKeptUntilTheBackendHasTakenIt()
    {
        var player = _fixture.Result.GameResult.Participants.First();
        var participants = new Dictionary<PlayerId, PlayerSnapshot> { [player.Id] = player.Snapshot };
        _fixture.Gameplay.LocalGameplay = new Local(new LocalGameplayStatistic("g1", participants, new DirezIrorodedGameStatistics()));
        Backend.Results.Enqueue(Task.FromResult<GameResult?>(null));
        _fixture.Enter();
        Assert.Equal("Runa", Serializer.PlayerFromBytes(Assert.Single(Kept()).Participants["Runa"]).Profile.Name);
        _fixture.Wait(1.5);
        Assert.Equal(["save g1", "save g1"], Backend.Calls);
        Assert.Empty(Kept());

        List<UnsentStatistics.SerializableGameplayStatistics> Kept() =>
            _fixture.Storage.Deserialize<UnsentStatistics.SerializableGameplayStatisticsCollection>(UnsentStatistics.Key)!.Statistics;
    }

    [Fact]
    public void AutomatedPlayGoesOnByItself()
    {
        _fixture.Preferences.CommonData.DebugData.AutoMM = true;
        _fixture.Enter();
        _fixture.Wait(6.8);
        Assert.False(_fixture.HasLeft);
        _fixture.Wait(0.4);
        Assert.True(_fixture.HasLeft);
    }

    [Theory]
    [InlineData("Runa", 5, 21f, -1, RateUsTriggerState.Activated, RateUsTriggerState.Activated)]
    [InlineData("Tavi", 5, 21f, -1, RateUsTriggerState.Idle, RateUsTriggerState.Idle)]
    [InlineData("Sable", 5, 21f, -1, RateUsTriggerState.Idle, RateUsTriggerState.Idle)]
    [InlineData("Runa", 4, 21f, -1, RateUsTriggerState.Idle, RateUsTriggerState.Idle)]
    [InlineData("Runa", 5, 20f, -1, RateUsTriggerState.Idle, RateUsTriggerState.Idle)]
    [InlineData("Runa", 5, null, -1, RateUsTriggerState.Idle, RateUsTriggerState.Idle)]
    [InlineData("Runa", 5, 21f, 1, RateUsTriggerState.Idle, RateUsTriggerState.Idle)]
    [InlineData("Runa", 5, 21f, -1, RateUsTriggerState.Activated, RateUsTriggerState.Disable)]
    public void OnlyASmoothVictoryOfASeasonedPlayerAsksForARating(
        string name, int matches, float? fps, int daysToActivation, RateUsTriggerState place, RateUsTriggerState mvp)
    {
        var (account, now) = (_fixture.Preferences.AccountData!, RehearsedResult.Now.UtcDateTime);
        (account.MatchCount, account.RateUsData.ActivationTime) = (matches, now.AddDays(daysToActivation));
        if (mvp == RateUsTriggerState.Disable) account.RateUsData.Mvp = mvp;
        var scoreline = _fixture.Result.GameResult.Participants.First(player => player.Id.Value == name).Scoreline;
        RateUsTriggers.Update(account, new DirezIrorodedGameSummary(scoreline.Data), fps, now);
        Assert.Equal((place, mvp), (account.RateUsData.PlaceInTeam, account.RateUsData.Mvp));
    }

    private sealed record Local(LocalGameplayStatistic LocalGameplayStatistic) : ILocalGameplay
    {
        public bool IsLocalGame => true;

        public bool RestartClientOnFinish => false;

        public IGameServerRequestModel? LocalGameRequestModel => null;
    }
}
