using Client.Testing;
using Client.Tutorials;
using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using static Tharn.Content.TutorialFlagType;

namespace Client.Tests.Teaching;

/// <summary>The tutorial's rules, against a backend that answers when the test says so.</summary>
public sealed class TutorialModelTests : IDisposable, ITutorialProgress, IStateAnalysis
{
    private readonly Runtime _runtime = new();
    private readonly PrefsDataProvider _preferences = PrefsDataProvider.InMemory();
    private readonly List<(string Player, string[] Ids, TaskCompletionSource<bool> Answer)> _batches = [];
    private readonly HashSet<string> _completed = [];
    private readonly List<string> _told = [];
    private readonly TutorialModel _model;
    private int _battles;
    private string _player = "Player";
    private List<TutorialStep> _steps = [Step(Running), Step(Shooting), Step(Lava)];
    private bool _refusesReset;

    public TutorialModelTests()
    {
        var db = new TutorialDb();
        foreach (var type in (TutorialFlagType[])[Running, Shooting, Lava])
            db.Flags.Add(new FlagData { Id = type.ToString(), Type = type, Place = TutorialFlagPlace.Battle });
        _model = new TutorialModel(db, this, _preferences, this);
    }

    public bool Disabled { get; private set; }

    bool ITutorialProgress.DisabledForever => false;

    IEnumerable<TutorialStep> ITutorialProgress.NotFinishedSteps => _steps.Where(step => !_completed.Contains(step.Id));

    private IEnumerable<string> Sent => _batches.Select(batch => $"{batch.Player}: {string.Join(' ', batch.Ids)}");

    public void Dispose() => _runtime.Dispose();

    [Theory]
    [InlineData(3, 1, 2, Shooting)]
    [InlineData(2, 1, 1, Shooting)]
    [InlineData(int.MaxValue, int.MaxValue, int.MaxValue, null)]
    public void TheSmallestPriorityComesFirstAndTheEarlierOfEquals(int running, int shooting, int lava, TutorialFlagType? first)
    {
        _steps = [Step(Running, running), Step(Shooting, shooting), Step(Lava, lava)];
        Refresh();
        foreach (var flag in _model.NotFinishedFlags) flag.CanBeShown = true;
        Assert.Equal(first, _model.GetBattleHighPriorityFlag()?.Settings.Type);
        Assert.Null(_model.GetMetaHighPriorityFlag());
    }

    [Theory]
    [InlineData(6, false, false)]
    [InlineData(7, false, true)]
    [InlineData(7, true, false)]
    public void BattlesCountFromTheStartOfTheTutorial(int battles, bool isOff, bool canBeShown)
    {
        _preferences.AccountData!.TutorialData.StartTutorialBattleCount = 5;
        (_steps, Disabled) = ([Step(Lava) with { MinBattleCount = 2 }], isOff);
        Refresh();
        BeginBattleAfter(battles);
        Assert.Equal(canBeShown, _model.GetFlag(Lava)!.CanBeShown);
    }

    [Fact]
    public void StepsThatAreOffOrUnknownAreNoHints()
    {
        _steps = [Step(Running) with { Disabled = true }, Step(Healing)];
        Refresh();
        Assert.True(_model.TutorialIsCompleted);
    }

    [Fact]
    public void FinishedHintsGoOutOneBatchAtATimeUntilTheyAreAccepted()
    {
        Refresh();
        var kept = _model.GetFlag(Lava);
        _model.SetFlagAsFinished(Running, TutorialFlagResult.Completed);
        _model.SetFlagAsFinished(Shooting, TutorialFlagResult.Skipped);
        Answer(false);
        _runtime.Step(0.1);
        Assert.Equal(["Player: Running"], Sent);
        for (var frame = 0; frame < 50; frame++) _runtime.Step(0.1);
        Answer(true);
        Assert.Equal(["Player: Running", "Player: Running", "Player: Shooting"], Sent);
        Assert.False(_model.GetFlag(Shooting)!.CanBeShown);
        Answer(true);
        Assert.Same(kept, Assert.Single(_model.NotFinishedFlags));
    }

    [Fact]
    public async Task WithoutALinkNoHintIsAnOrderThatGetsLost()
    {
        var meta = new MadeUpMeta { State = MetaState.Connecting };
        var progress = new BackendTutorialProgress(meta);
        Assert.False(await progress.MarkTutorialStepsAsCompleted(["running"]));
        Assert.Empty(meta.Commands);
        meta.State = MetaState.Connected;
        await progress.MarkTutorialStepsAsCompleted(["running"]);
        Assert.Single(meta.Commands);
    }

    [Fact]
    public void TheStatisticsHearWhatBecomesOfAHint()
    {
        Refresh();
        See(_model.GetFlag(Lava)!);
        _model.SetFlagAsFinished(Lava, TutorialFlagResult.Skipped);
        _model.SwitchTutorial();
        Assert.Equal(["tutorial step_name=Lava tips_showed=1 result=Skipped True", "tutorial action=turn_off False"], _told);
    }

    [Fact]
    public void NothingOfOnePlayerReachesTheNext()
    {
        Refresh();
        See(_model.GetFlag(Lava)!);
        _model.SetFlagAsFinished(Running, TutorialFlagResult.Completed);
        _model.SetFlagAsFinished(Shooting, TutorialFlagResult.Completed);
        Refresh("Other");
        Answer(false);
        for (var frame = 0; frame < 100; frame++) _runtime.Step(0.1);
        Assert.Equal(["Player: Running"], Sent);
        Assert.Equal(3, _model.NotFinishedFlags.Count(flag => flag is { Result: TutorialFlagResult.None, CurrentViewCount: 0 }));

        Refresh();
        Assert.Equal(1, _model.GetFlag(Lava)!.CurrentViewCount);
    }

    [Fact]
    public void AHintIsSeenOnceInABattleAndAResetForgetsItAll()
    {
        Refresh();
        var flag = _model.GetFlag(Lava)!;
        foreach (var battle in (int[])[0, 0, 0, 1, 1])
        {
            BeginBattleAfter(battle);
            See(flag);
        }

        Assert.Equal(2, _preferences.AccountData!.TutorialData.FlagViewCount["Lava"].ViewCount);
        _model.FinishTutorial();
        Answer(true);
        _model.SwitchTutorial();
        Assert.True(_model.TutorialIsCompleted && _model.TutorialIsDisabled);

        _preferences.AccountData!.TutorialData.AutoCraftedTharnId = "made before";
        _refusesReset = true;
        _model.ResetTutorial();
        _runtime.Step(0.1);
        Assert.Equal(("made before", true), (_model.TutorialPrefs!.AutoCraftedTharnId, _model.TutorialIsDisabled));

        _refusesReset = false;
        _model.ResetTutorial();
        _runtime.Step(0.1);
        Assert.Null(_model.TutorialPrefs!.AutoCraftedTharnId);
        Assert.Equal([0, 0, 0], _model.NotFinishedFlags.Select(due => due.CurrentViewCount));
        Assert.Equal((1, true), (_model.TutorialStartBattleCount, _model.GetFlag(Lava)!.CanBeShown));
    }

    void IStateAnalysis.SendEvent<T>(string eventName, IReadOnlyDictionary<string, T> parameters, bool flush) =>
        _told.Add($"{eventName} {string.Join(' ', parameters.Select(one => $"{one.Key}={one.Value}"))} {flush}");

    Task<bool> ITutorialProgress.MarkTutorialStepsAsCompleted(IReadOnlyList<string> stepIds)
    {
        _batches.Add((_player, [.. stepIds], new TaskCompletionSource<bool>()));
        return _batches[^1].Answer.Task;
    }

    void ITutorialProgress.EnableTutorial() => Disabled = false;

    void ITutorialProgress.DisableTutorial() => Disabled = true;

    void ITutorialProgress.RetryTutorial()
    {
    }

    Task<bool> ITutorialProgress.ResetTutorial()
    {
        if (!_refusesReset) _completed.Clear();
        return Task.FromResult(!_refusesReset);
    }

    private static TutorialStep Step(TutorialFlagType type, int priority = 1) => new(type.ToString(), priority, 3, 2, 0);

    private void Refresh(string player = "Player")
    {
        _preferences.LoadPlayer(_player = player);
        _model.RefreshTutorial(new Fighter(player, () => _battles));
    }

    private void BeginBattleAfter(int battles) => _battles = battles;

    private void See(TutorialFlag flag)
    {
        flag.IsShown = true;
        _model.FlagViewCountIncrement(flag);
    }

    private void Answer(bool isAccepted)
    {
        if (isAccepted) _completed.UnionWith(_batches[^1].Ids);
        _batches[^1].Answer.SetResult(isAccepted);
        _runtime.Step(0.1);
    }

    private sealed class Fighter(string player, Func<int> battles) : MadeUpMeta, IMetaData
    {
        public override string PlayerId => player;

        int IMetaData.GamesCount => battles();
    }
}
