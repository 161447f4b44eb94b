using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle.Tests;

/// <summary>What the HUD is told to show, from made-up states.</summary>
public sealed class HudUpdaterTests : IDisposable
{
    private const uint Client = RehearsedFight.ClientId;
    private const uint Enemy = Client + 1;
    private const uint Ally = Client + 2;

    private readonly Runtime _runtime = new();
    private readonly RehearsedFight _fight = new(
        new("Runa", true, FactionType.Blue, 7000, 10000, 3000, 6000, 3), new("Nadir", false, FactionType.Red, 5000, 10000, 6000, 6000, 3),
        new("Tavi", true, FactionType.Default, 9000, 9000, 0, 0, 3));

    private readonly List<string> _calls;
    private readonly IHudWindow _window;
    private readonly HudUpdater _hud;

    public HudUpdaterTests()
    {
        (_window, _calls) = Recorder.Make<IHudWindow>();
        _hud = new HudUpdater(_window, _fight, _fight.Connection, _fight.Tharns, _fight.State, Client);
        Frame();
    }

    private TableSet World => _fight.State.WorldState;

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void OnlyWhatHappensWhileThePlayerStandsThereIsAnnounced()
    {
        var tower = World.CaptureTower[_fight.AddTower('B', default, CapturePointState.Captured, RehearsedFight.OwnTeam, 1, true)]!;
        Assert.DoesNotContain(Frame(), call => call.StartsWith("DrawPointIsCaptured", StringComparison.Ordinal));

        // Both teams fight for it, then the enemy goes.
        tower.Contest = CaptureContestState.MultipleTeams;
        Assert.Contains("DrawPointContestedStatus(True, False, battle.defend)", Frame());
        tower.Contest = CaptureContestState.SingleTeam;
        AssertSaid(Frame(), "DrawPointContestedStatus(True, True, )", "DrawPointHealingStatus(True, False)");

        (tower.State, tower.CaptureProgress) = (CapturePointState.Capturing, 0.5f);
        Assert.Contains("DrawPointIsCapturing(True, False)", Frame());
        // Whoever comes back to it hears nothing of what has happened without him.
        tower.State = CapturePointState.Captured;
        _hud.Return();
        Assert.DoesNotContain("DrawPointIsCaptured(True)", Frame());
        tower.State = CapturePointState.Capturing;
        Frame();
        tower.State = CapturePointState.Captured;
        AssertSaid(Frame(), "DrawPointIsCaptured(True)", "DrawScoreAddition(TowerCapturedPoints, 50)", "DrawPointIsCapturing(True, True)");

        World.AvatarVolatile[Client]!.StandingAtPointId = 0;
        AssertSaid(Frame(), "DrawCapturePoint(False, 0, Neutral, False, , 0)", "DrawPointIsCaptured(False)");
        Assert.DoesNotContain(Frame(), call => call.StartsWith("DrawCapturePoint", StringComparison.Ordinal));
    }

    [Fact]
    public void TheDistanceStaysForAMomentAfterTheTargetIsLost()
    {
        _fight.Aim(Enemy, 27);
        AssertSaid(Frame(), "DrawDistance(27)", "DistanceActive(True)");
        // Out of range, or a friend.
        _fight.Aim(Enemy, 61);
        Assert.Contains("DistanceActive(False)", Frame());
        _fight.Aim(Ally, 10);
        Assert.Contains("DistanceActive(False)", Frame());
        // A shield, or a tower's weak spot.
        World.CreateEntity(90).AddTeamRef(World.TeamRef[Enemy]!.TeamId);
        _fight.Aim(90, 33);
        AssertSaid(Frame(), "DrawDistance(33)", "DistanceActive(True)");
        _fight.Aim(0, 0);
        Assert.Contains("DistanceActive(False)", Frame(0.4));
        Assert.Contains("DistanceHide()", Frame(0.1));
        Assert.DoesNotContain(Frame(1), call => call.StartsWith("Distance", StringComparison.Ordinal));
    }

    [Fact]
    public void WhoKeepsFiringAtAFriendIsToldOnce()
    {
        _fight.Aim(Ally, 10);
        _hud.PreUpdate(new Sample { FireButtonPressed = true });
        var told = Enumerable.Range(0, 100).Select(_ => Frame(0.1).Contains("DrawCantDamageAlly()")).ToList();
        Assert.Equal([20], told.Select((isTold, frame) => (isTold, frame)).Where(each => each.isTold).Select(each => each.frame));
    }

    [Fact]
    public void ShotsBeamsAndHitsMoveTheCrosshair()
    {
        var weapon = World.CreateEntity(80);
        weapon.AddWeapon().OwnerId = Client;
        weapon.AddWeaponShot().ShotsFired = 5;
        Assert.Contains("DrawCrosshair(False, False, 5, , False)", Frame());
        Assert.Contains("DrawCrosshair(False, False, 0, , False)", Frame());

        // A beam counts the ticks that it is on; damage that shows on the crosshair flickers in its own tick only.
        var laser = weapon.AddLaser();
        (laser.IsActive, laser.ActivationTick) = (true, _fight.State.Time - 8);
        World.CreateEntity(Client).AddOutgoingDamageHistory().Add().Tick = _fight.State.ServerTime;
        _fight.Aim(Enemy, 20);
        Assert.Contains("DrawCrosshair(True, True, 3, , True)", Frame());
        _fight.Step();
        Assert.Contains("DrawCrosshair(True, False, 1, , True)", Frame());
    }

    [Fact]
    public void TheShieldSaysHowLongItWaits()
    {
        World[Client]!.AddForceProtectionLastDamage().LastDamageTick = _fight.State.Time - 50;
        Assert.Contains("DrawForceProtection(7000, 10000, 3000, 6000, 0.25)", Frame());
        // A broken one waits longer.
        World.ForceProtection[Client]!.CurrentHealth = 0;
        Assert.Contains("DrawForceProtection(7000, 10000, 0, 6000, 0.125)", Frame());
    }

    [Theory]
    [InlineData(AbilityStage.SecondStage, AbilityKind.TwoStages, true)]
    [InlineData(AbilityStage.FirstStage, AbilityKind.SingleStage, true)]
    [InlineData(AbilityStage.FirstStage, AbilityKind.TwoStages, false)]
    public void AnAbilityIsMarkedInTheTickInWhichItStrikes(AbilityStage stage, AbilityKind kind, bool isMarked)
    {
        var rules = _fight.State.RuleBook.CreateEntity(900).AddAbilityRules();
        (rules.Type, rules.Kind) = (AbilityType.Bite, kind);
        var ability = World.CreateEntity(81).AddAbility();
        (ability.AvatarId, ability.RulesId, ability.Stage, ability.StageStartTick) = (Client, 900, stage, _fight.State.Time);
        Assert.Equal(isMarked, Frame().Contains("DrawHitMarker(Bite)"));
        _fight.Step();
        Assert.DoesNotContain("DrawHitMarker(Bite)", Frame());
    }

    [Theory]
    [InlineData(30, 30)]
    [InlineData(12, 12)]
    [InlineData(1, null)]
    public void TheTimeThatIsLeftIsThatOfTheClock(int seconds, int? told)
    {
        World.Match[1]!.StateTimeout = _fight.State.ServerTime + (seconds * GameState.Hz);
        Assert.Equal(
            told is null ? [] : [$"ShowMessage(RemainingTime, {told})"],
            Frame().Where(call => call.StartsWith("ShowMessage", StringComparison.Ordinal)));
    }

    [Fact]
    public void TheEndIsAnnouncedOnceForEachReason()
    {
        World.TeamScore[RehearsedFight.OtherTeam]!.Score = 899;
        Assert.DoesNotContain(Frame(), call => call.StartsWith("ShowMessage", StringComparison.Ordinal));
        World.TeamScore[RehearsedFight.OtherTeam]!.Score = 900;
        Assert.Contains("ShowMessage(EnemyRemainPoints, 100)", Frame());
        World.Match[1]!.StateTimeout = _fight.State.ServerTime + (30 * GameState.Hz);
        Assert.Equal(["ShowMessage(RemainingTime, 30)"], Frame().Where(call => call.StartsWith("ShowMessage", StringComparison.Ordinal)));
        Assert.DoesNotContain(Frame(), call => call.StartsWith("ShowMessage", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(1, "common.killstreak.1", 0)]
    [InlineData(5, "common.killstreak.5", 0)]
    [InlineData(7, "common.killstreak.5", 3)]
    public void KillStreaksHaveNamesAndThenCountOn(uint streak, string key, int count)
    {
        World.AvatarStatistic[Client]!.CurrentKillStreak = streak + 1;
        var updater = new NotificationUpdater(_window);
        updater.Return(_fight.State, Client);
        _calls.Clear();
        updater.PostUpdate(_fight.State, Client);
        Assert.Empty(_calls);

        World.AvatarStatistic[Client]!.CurrentKillStreak = streak;
        updater.PostUpdate(_fight.State, Client);
        updater.PostUpdate(_fight.State, Client);
        Assert.Equal([$"UpdateNotification({key}, {count})", "DrawKillOnCrosshair()", "DrawScoreAddition(KillPoints, 100)"], _calls);
    }

    [Fact]
    public void IconsStayAsLongAsWhatTheyShow()
    {
        var effects = _fight.State.WorldState.EffectList[Client]!;
        var icons = new BattleHudStatusEffects { Slow = new Sprite(), DamageResistance = new Sprite() };
        var (bar, calls) = Recorder.Make<IStatusBar>();
        var updater = new StatusEffectsIconUpdater(bar, new BattleHudDb { StatusEffects = icons });
        void Update() => updater.Update(_fight.State, Client, _fight.State.ClientTime);

        _fight.AddEffect(EffectType.DamageResistance, 100);
        _fight.AddEffect(EffectType.Haste, 100);
        _fight.AddEffect(EffectType.Slow, 200).EndTick -= 100;
        Update();
        Assert.Equal(2, calls.Count(call => call.StartsWith("CreateStatusEffect", StringComparison.Ordinal)));
        Assert.Equal(["Update(1)", "Update(0.5)"], calls.Where(call => call.StartsWith("Update", StringComparison.Ordinal)));

        // Another order makes and ends nothing; what is gone ends.
        calls.Clear();
        (effects.CmpAt(0).Type, effects.CmpAt(2).Type) = (EffectType.Slow, EffectType.DamageResistance);
        Update();
        Assert.All(calls, call => Assert.StartsWith("Update", call));
        effects.DeleteAt(0);
        Update();
        Assert.Single(calls, "Dispose()");
    }

    /// <summary>The same creature comes back, and its abilities a moment after it.</summary>
    [Fact]
    public void AnAbilitysIconEndsWithTheLife()
    {
        var (bar, calls) = Recorder.Make<IStatusBar>();
        var updater = new AbilityStatusIconUpdater(_fight.Tharns, bar);
        _fight.AddTeam(new RehearsedTeam.Member(1, 16, 2480, 1, 0, 1));
        _fight.SetAbility(0, AbilityStage.FirstStage, 25, 75);
        updater.Update(_fight.State, Client);
        World.Ability.Clear();
        World.Avatar[Client]!.LastSpawnTick++;
        updater.Update(_fight.State, Client);
        Assert.Equal("Dispose()", calls[^1]);
    }

    [Fact]
    public void BarsOverCreaturesShowWhatWorksOnThem()
    {
        var (window, calls) = Recorder.Make<IHpWindow>();
        var camera = new StillCamera(new SceneObject("Camera").AddComponent<Camera>());
        using var bars = new HpUpdater(window, camera, _fight, _fight);
        List<string> Update()
        {
            calls.Clear();
            bars.ProcessUpdater(_fight.State, Client, Client, true);
            return [.. calls];
        }

        World.Client[Enemy]!.AccountId = "bot:1";
        AssertSaid(Update(), "StartSettings(Nadir, False, True)", "StartSettings(Tavi, True, True)", "SetArrowActive(True)", "Sort()");

        // A friend's mark that is on its way takes the arrow's place.
        var mark = World[Client]!.AddMarkOwner();
        (mark.TargetId, mark.Progress) = (Enemy, 0.5f);
        AssertSaid(Update(), "SetMarkActive(True, False, False, 0.5)", "SetArrowActive(False)");

        // Gone while it has no body, and made anew afterwards. A friend on the other side has his name from the first battle on.
        World.CTransform.Delete(Enemy);
        Assert.Contains("DeleteHp(", string.Concat(Update()), StringComparison.Ordinal);
        World[Enemy]!.AddCTransform();
        World.Client[Enemy]!.AccountId = "1";
        Assert.Contains("StartSettings(Nadir, False, False)", Update());
    }

    private static void AssertSaid(List<string> calls, params string[] wanted) => Assert.All(wanted, call => Assert.Contains(call, calls));

    private List<string> Frame(double seconds = 0.02)
    {
        _calls.Clear();
        _hud.PostUpdate(_fight.State, Client, null!, seconds);
        return [.. _calls];
    }
}
