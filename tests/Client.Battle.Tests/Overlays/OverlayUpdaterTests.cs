using System.Numerics;
using Client.Testing;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle.Tests;

/// <summary>What the updaters make of a state, told to recording views.</summary>
public sealed class OverlayUpdaterTests : IDisposable
{
    private const uint Me = RehearsedFight.ClientId;
    private const uint Enemy = Me + 1;
    private const uint Friend = Me + 2;

    private readonly ScreenFixture _fixture = new();
    private readonly RehearsedFight _fight = new(
        new("Runa", true, FactionType.Red, 100, 100, 0, 0, 3), new("Nadir", false, FactionType.Red, 100, 100, 0, 0, 3),
        new("Tavi", true, FactionType.Red, 100, 100, 0, 0, 3));

    private GameState State => _fight.State;

    private Tharn.Common.WorldState.TableSet World => State.WorldState;

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void TheLogTellsEachEventOnceWhileItIsNews()
    {
        var log = new Log();
        var updater = new KillLogUpdater(log, null, Me, State);
        var kills = World[SingletonUtils.EntityId]!.AddKillEvents();
        Kill(Enemy, Friend, State.ServerTime - 200);
        Kill(Enemy, Friend, State.ServerTime - 1);
        Kill(Me, Enemy, State.ServerTime);
        Kill(0, Me, State.ServerTime);
        updater.PostUpdate(State);
        Assert.Equal([" Self-Runa Self", "Runa Self-Nadir Enemy", "Nadir Enemy-Tavi Ally"], log.Lines);
        // Whose line was lost sees the last moments again.
        foreach (var ticks in (ReadOnlySpan<int>)[1, -3, 3])
        {
            State.ServerTime += ticks;
            updater.PostUpdate(State);
        }

        Assert.Equal(3, log.Lines.Count);

        void Kill(uint killer, uint victim, int time)
        {
            var row = kills.Add();
            (row.KillerId, row.VictimId, row.Time) = (killer, victim, time);
        }
    }

    [Fact]
    public void WhoWasDeadMeanwhileHearsThatOneEnemyIsLeft()
    {
        foreach (var (team, eliminated) in new[] { (RehearsedFight.OwnTeam, 0), (RehearsedFight.OtherTeam, 1) })
        {
            var lives = World[team]!.AddTeamLives();
            (lives.ConnectedPlayerCount, lives.EliminatedPlayerCount) = (2, eliminated);
        }

        var (window, calls) = Recorder.Make<IMatchEndMessageWindow>();
        var log = new Log();
        var updater = new KillLogUpdater(log, new MatchEndMessageUpdater(window, State, Me), Me, State);
        World[SingletonUtils.EntityId]!.AddKillEvents().Add().Time = State.ServerTime - 200;
        updater.PostUpdate(State);
        Assert.Empty(log.Lines);
        Assert.Equal(["ShowMessage(EnemyLastPlayer, 0)"], calls);
    }

    [Fact]
    public void EachAttackerHasOnePointerForEachForce()
    {
        var (window, calls) = Recorder.Make<IIncomeDamageContainerWindow>();
        var updater = new IncomeDamageContainerUpdater(window, new StillCamera(new SceneObject("Camera").AddComponent<Camera>()));
        var hits = World[Me]!.AddIncomingDamageList();
        Hit(Enemy, DamageFlags.None);
        Hit(Enemy, DamageFlags.StrongRage);
        Hit(Enemy, DamageFlags.None);
        updater.PostUpdate(State, Me);
        Assert.Equal(2, calls.Count(call => call.StartsWith("Create")));
        Assert.Contains("SetDanger(True)", calls);

        // Without a new tick nothing is new; with one that brings no hits, the danger is over.
        calls.Clear();
        updater.PostUpdate(State, Me);
        Assert.DoesNotContain(calls, call => call.StartsWith("SetDanger"));
        hits.Clear();
        _fight.Step();
        updater.PostUpdate(State, Me);
        Assert.Contains("SetDanger(False)", calls);

        void Hit(uint source, DamageFlags flags)
        {
            var hit = hits.Add();
            (hit.SourceId, hit.Flags) = (source, flags);
        }
    }

    [Theory]
    [InlineData(false, false, false, "")]
    [InlineData(false, false, true, "Enemy")]
    [InlineData(false, true, true, "EnemyMark")]
    [InlineData(true, true, true, "PlayerMark")]
    public void PointersShowWhoMatters(bool isMarkedByPlayer, bool marksPlayer, bool isScoped, string wanted)
    {
        var (window, calls) = Recorder.Make<IMovingPointersWindow>();
        World.EffectModifiers[Me]!.SniperMode = isScoped;
        Mark(Me, Enemy, isMarkedByPlayer);
        Mark(Enemy, Me, marksPlayer);
        var updater = new MovingPointersUpdater(window, _fight);
        updater.PostUpdate(new GameStateModel(State, null, Me));
        Assert.Equal(wanted.Length == 0 ? [] : [$"CreatePointer({wanted})"], calls);

        void Mark(uint owner, uint target, bool isActive)
        {
            var mark = World[owner]!.AddMarkOwner();
            (mark.TargetId, mark.IsActive) = (target, isActive);
        }
    }

    [Fact]
    public void TowerMarksGoWhileThePlayerStandsAtOne()
    {
        var (window, calls) = Recorder.Make<IMovingPointsContainerWindow>();
        var updater = new MovingPointsContainerUpdater(window, new StillCamera(new SceneObject("Camera").AddComponent<Camera>()));
        updater.PostUpdate(State, Me);
        World.AvatarVolatile[Me]!.StandingAtPointId = 40;
        updater.PostUpdate(State, Me);
        Assert.Equal(["SetActive(True)", "SetActive(False)"], calls.Where(call => call.StartsWith("SetActive")));
    }

    [Fact]
    public void AnAbsentTeamIsAnnouncedAndCountedDown()
    {
        var (popup, calls) = Recorder.Make<IMatchEndNotifyPopup>();
        var rules = State.RuleBook[SingletonUtils.EntityId]!.AddMatchInactivity();
        (rules.InactiveNotifyDelay, rules.StopMatchDelay) = (200, 600);
        var row = World[SingletonUtils.EntityId]!.AddMatchInactivity();
        row.InactivityStartTime = 1000;
        World.Match[SingletonUtils.EntityId]!.StateId = MatchState.Combat;
        var updater = new MatchEndNotifyUpdater(Me, State);
        State.Time = 1200;
        updater.UpdatePopup(popup, State);
        Assert.Empty(calls);
        State.Time = 1201;
        updater.UpdatePopup(popup, State);
        Assert.Equal("Show()", calls[0]);
    }

    [Fact]
    public void TheBestOfTheMatchAreFound()
    {
        var data = new CombatRanksData();
        Deeds(Me, 500, 3);
        Deeds(Enemy, 500, 4);
        Deeds(Friend, 400, 4);
        MatchStatisticUpdater.RefreshCombatRanksData(State, Me, data);
        Assert.Equal(("Runa", PlayerColorType.Local, 500f), (data.TopDamage.Name, data.TopDamage.Color, data.TopDamage.Value));
        Assert.Equal(("Nadir", PlayerColorType.Enemy), (data.BestStreak.Name, data.BestStreak.Color));
        Assert.Equal("", data.TopTowersDestroyed.Name);

        void Deeds(uint id, float damage, uint streak)
        {
            World[id]!.AddAvatarStatisticVolatile().DamageToPlayers = damage;
            World.AvatarStatistic[id]!.MaxKillStreak = streak;
        }
    }

    [Fact]
    public void TheKillCamFollowsWhoeverIsAlive()
    {
        var (window, calls) = Recorder.Make<IKillCamWindow>();
        var watched = new List<uint>();
        var model = new GameStateModel(State, null, Me);
        var updater = new KillCamUpdater(
            window, new StillCamera(new SceneObject("Camera").AddComponent<Camera>()), null, shown => watched.Add(shown.CurrentPlayerId),
            State, Me);
        updater.Init(model, Enemy, false);
        updater.PreUpdate(model);
        updater.PostUpdate(model, false);

        // The killer falls in turn: on to the next, round the list, in the same frame.
        updater.PreUpdate(model);
        World.CTransform.Delete(Enemy);
        model.Update(State);
        updater.PostUpdate(model, false);
        Assert.Equal([Enemy, Friend], watched);
        Assert.False(updater.NoAliveAvatar);
        World.CTransform.Delete(Friend);
        World.CTransform.Delete(Me);
        model.Update(State);
        updater.PreUpdate(model);
        Assert.True(updater.NoAliveAvatar);
        Assert.Contains(calls, call => call.StartsWith("SetStaticInfo") && call.EndsWith("True)"));

        // Whoever comes back first has another creature.
        calls.Clear();
        World[Friend]!.AddCTransform(Vector3.Zero, Quaternion.Identity);
        model.Update(State);
        updater.PreUpdate(model);
        Assert.False(updater.NoAliveAvatar);
        Assert.Contains(calls, call => call.StartsWith("SetStaticInfo"));
    }

    private sealed class Log : IKillLogWindow
    {
        public List<string> Lines { get; } = [];

        public bool IsShown => true;

        public float MessageLifeTime => 3;

        public void AddMessage(KillLogMessage killMessage) =>
            Lines.Add($"{killMessage.KillerName} {killMessage.KillerTeam}-{killMessage.VictimName} {killMessage.VictimTeam}");

        public void AddMessage(CaptureLogMessage captureMessage) => Lines.Add(captureMessage.TowerTag);

        public void Hide()
        {
        }

        public void Show()
        {
        }

        public void TrackHeatmap(IHeatmapHelper heatmapHelper, string stateId)
        {
        }
    }
}
