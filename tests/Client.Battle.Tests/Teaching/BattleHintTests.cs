using System.Numerics;
using Client.Tutorials;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Sim.Systems;
using static Client.Battle.RehearsedFight;
using static Tharn.Common.CaptureContestState;
using static Tharn.Content.TutorialFlagType;
using Point = Tharn.Common.CapturePointState;

namespace Client.Battle.Tests;

/// <summary>What a new player is told in a fight, and when.</summary>
public sealed class BattleHintTests
{
    /// <summary>Longer than the pause before a hint, shorter than that and any hint.</summary>
    private const double Pause = 2.5;

    private static readonly Dictionary<string, (TutorialFlagType Hint, string Seen, Action<Lesson> Arrange)> Cases = new()
    {
        ["enemy in range"] = (Shooting, "Shooting", lesson => lesson.Put(Lesson.Enemy, 0, 59)),
        ["only a friend in range"] = (Shooting, "", lesson => lesson.Put(Lesson.Enemy, 0, 61)),
        ["enemy for an ability"] = (Ability, "SecondaryAbility", lesson => lesson.Put(Lesson.Enemy, 0, 30)),
        ["own kill"] = (KillTooltip, "KillFlag", lesson => lesson.Kill(Lesson.Me)),
        ["own kill, where lives count"] = (KillTooltip, "", lesson => Eliminate(lesson, "own kill")),
        ["another's kill"] = (KillTooltip, "", lesson => lesson.Kill(Lesson.Enemy)),
        ["free tower"] = (NeutralPoint, "NeutralPoint", lesson => lesson.AddTower(Point.Neutral, 0)),
        ["taking a tower"] = (Capturing, "Capturing", lesson => lesson.AddTower(Point.Capturing, OwnTeam, SingleTeam)),
        ["taking it against somebody"] = (Capturing, "", lesson => lesson.AddTower(Point.Capturing, OwnTeam, MultipleTeams)),
        ["disturbed while taking"] = (EnemyOnPoint, "EnemyOnPoint", lesson => lesson.AddTower(Point.Capturing, OwnTeam, MultipleTeams)),
        ["disturbing the enemy"] = (EnemyOnPoint, "", lesson => lesson.AddTower(Point.Capturing, OtherTeam, MultipleTeams)),
        ["enemy at home"] = (HealingOnPointWithEnemy, "EnemyOnPoint", lesson => lesson.AddTower(Point.Captured, OwnTeam, MultipleTeams)),
        ["a tower to take"] = (GameGoal, "GameGoal", lesson => lesson.AddTower(Point.Captured, OtherTeam)),
        ["a tower to take, where lives count"] = (GameGoal, "", lesson => Eliminate(lesson, "a tower to take")),
        ["all towers held"] = (GameGoal, "", lesson => lesson.AddTower(Point.Captured, OwnTeam)),
        ["kill, all towers held"] = (TimeToKillTowers, "TimeToKillTowers", lesson => KillAt(lesson, Point.Captured)),
        ["kill, a tower free"] = (TimeToKillTowers, "", lesson => KillAt(lesson, Point.Neutral)),
        ["kill, a tower half taken"] = (TimeToKillTowers, "", KillWithATowerHalfTaken),
        ["kill, nothing of the enemy's"] = (TimeToKillTowers, "", lesson => KillAt(lesson, Point.Captured, OwnTeam)),
        ["enemy tower"] = (KillTowersWeakSpot, "WeakSpot", lesson => lesson.AddTower(Point.Captured, OtherTeam)),
        ["enemy tower behind a rock"] = (KillTowersWeakSpot, "", AddTowerBehindARock),
        ["own tower, an enemy one behind it"] = (KillTowersWeakSpot, "", lesson => AddTowers(lesson, Point.Captured)),
        ["free tower, an enemy one behind it"] = (KillTowersWeakSpot, "", lesson => AddTowers(lesson, Point.Neutral)),
        ["hurt at home"] = (Healing, "Healing", lesson => HurtAt(lesson, 0.9f, OwnTeam)),
        ["whole at home"] = (Healing, "", lesson => HurtAt(lesson, 1, OwnTeam)),
        ["badly hurt"] = (TimeToHeal, "TimeToHeal", lesson => HurtAt(lesson, 0.2f, OwnTeam, null)),
        ["badly hurt at home"] = (TimeToHeal, "", lesson => HurtAt(lesson, 0.2f, OwnTeam)),
        ["a full carapace over little health"] = (TimeToHeal, "", lesson => HurtUnderCarapace(lesson, 2000)),
        ["an empty carapace over little health"] = (TimeToHeal, "TimeToHeal", lesson => HurtUnderCarapace(lesson, 0)),
        ["badly hurt, nowhere to go"] = (TimeToHeal, "", lesson => HurtAt(lesson, 0.2f, OtherTeam)),
        ["spring that is up"] = (Lava, "Lava", lesson => lesson.AddZone(10, false)),
        ["spring that has sunk"] = (Lava, "", lesson => lesson.AddZone(10, true)),
        ["spring far away"] = (Lava, "", lesson => lesson.AddZone(15, false)),
        ["spring behind the camera"] = (Lava, "", lesson => lesson.AddZone(-10, false)),
        ["spring beside the picture"] = (Lava, "", lesson => AddSpringOutOfSight(lesson, 60)),
        ["spring behind a rock"] = (Lava, "", lesson => AddSpringOutOfSight(lesson, 0)),
    };

    public static TheoryData<string> CaseNames => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(CaseNames))]
    public void AHintComesWhenItApplies(string name)
    {
        var (hint, seen, arrange) = Cases[name];
        using var lesson = new Lesson(hint);
        arrange(lesson);
        lesson.Wait(Pause);
        Assert.Equal(seen, lesson.Seen);
    }

    [Fact]
    public void WhatWasLearntIsNotTaughtInTheNextRun()
    {
        using var lesson = new Lesson(Running, Rotation, GameGoal);
        lesson.AddTower(Point.Captured, OtherTeam);
        lesson.Wait(10, () => lesson.Put(Lesson.Me, 0, lesson.Runtime.Clock.Frame));
        Assert.Equal("Running", lesson.Seen);
        lesson.Runtime.Input.SetKey(Key.W, true);
        lesson.Wait(0.5, () => lesson.Put(Lesson.Me, 0, lesson.Runtime.Clock.Frame));
        lesson.Wait(1);
        Assert.Equal("", lesson.Seen);

        lesson.StartProgram();
        lesson.Wait(Pause);
        Assert.Equal("Rotation", lesson.Seen);
        lesson.Runtime.InputPhase += () => CameraControlButton.Turn(Vector2.One);
        lesson.Wait(3, () => lesson.Camera.CameraRotation = Rotations.FromEuler(0, lesson.Runtime.Clock.Frame * 3, 0));
        Assert.Equal("GameGoal", lesson.Seen);
        lesson.Press(Key.X);
        lesson.Wait(1);
        Assert.Equal("", lesson.Seen);

        lesson.StartProgram();
        Assert.True(lesson.Model.TutorialIsCompleted);
    }

    [Fact]
    public void TheGoalIsSaidNowAndThen()
    {
        using var lesson = new Lesson(GameGoal);
        lesson.AddTower(Point.Captured, OtherTeam);
        var seconds = 0;
        for (var second = 0; second < 120; second++)
        {
            lesson.Wait(1);
            if (lesson.Seen == "GameGoal") seconds++;
        }

        Assert.InRange(seconds, 8, 14);
        Assert.Equal(2, lesson.Model.GetFlag(GameGoal)!.CurrentViewCount);
    }

    /// <summary>However short it was up.</summary>
    [Theory]
    [InlineData("a tower to take", Point.Captured, OwnTeam)]
    [InlineData("kill, all towers held", Point.Neutral, 0)]
    [InlineData("enemy tower", Point.Neutral, 0)]
    [InlineData("badly hurt", Point.Captured, OtherTeam)]
    public void AHintGoesAtOnceWhenItIsNoLongerTrue(string name, Point state, uint team)
    {
        var (hint, seen, arrange) = Cases[name];
        using var lesson = new Lesson(hint);
        arrange(lesson);
        lesson.Wait(Pause);
        Assert.Equal(seen, lesson.Seen);
        var tower = lesson.State.WorldState.CaptureTower.CmpAt(0);
        (tower.State, tower.CaptureTeamId) = (state, team);
        lesson.Wait(0.5);
        Assert.Equal("", lesson.Seen);
    }

    /// <summary>It neither blinks nor uses itself up while the player is still in the same trouble.</summary>
    [Theory]
    [InlineData("badly hurt")]
    [InlineData("enemy at home")]
    [InlineData("spring that is up")]
    public void AHintStaysForAsLongAsItApplies(string name)
    {
        var (hint, seen, arrange) = Cases[name];
        using var lesson = new Lesson(hint);
        arrange(lesson);
        lesson.Wait(Pause);
        for (var second = 0; second < 10; second++)
        {
            lesson.Wait(1);
            Assert.Equal(seen, lesson.Seen);
        }

        Assert.Equal(1, lesson.Model.GetFlag(hint)!.CurrentViewCount);
    }

    [Fact]
    public void OnlyOpenAbilitiesAreNamed()
    {
        using var lesson = new Lesson(Ability);
        var member = lesson.State.WorldState.Avatar[Lesson.Me]!.SelectedDropTeamMemberId;
        var abilities = lesson.State.RuleBook[member]!.AddDropTeamAbilityDescriptions();
        abilities.Add().MetaState = AbilityMetaState.Active;
        abilities.Add().MetaState = AbilityMetaState.Locked;
        abilities.Add().MetaState = AbilityMetaState.Active;
        lesson.Put(Lesson.Enemy, 0, 30);
        lesson.Wait(Pause);
        Assert.Equal([true, false, true], lesson.Widget.AbilityKeys.Select(key => key.Active));
    }

    /// <summary>The hint itself stays on the screen.</summary>
    [Theory]
    [InlineData(0, 0.5f, 1)]
    [InlineData(-20, 1, 0.5f)]
    [InlineData(20, 0, 0.5f)]
    public void AHintPointsTowardsItsPlace(float lookingAt, float x, float y)
    {
        using var lesson = new Lesson(NeutralPoint);
        lesson.Camera.BattleCamera.Transform.LookAt(new Vector3(lookingAt, 0, 8));
        lesson.AddTower(Point.Neutral, 0, z: 15);
        lesson.Wait(Pause);
        var pointer = lesson.Widget.NeutralPointTooltip.Transform.Find("Plate/Pointer")!.SceneObject.GetComponent<Image>()!.Rect!;
        Assert.Equal(new Vector2(x, y), pointer.AnchorMin);
    }

    [Fact]
    public void AMoreUrgentHintWaitsUntilTheOneThatIsUpWasRead()
    {
        using var lesson = new Lesson(Shooting, NeutralPoint, Ability);
        lesson.AddTower(Point.Neutral, 0);
        lesson.Wait(Pause);
        lesson.Put(Lesson.Enemy, 0, 30);
        lesson.Wait(2);
        Assert.Equal("NeutralPoint", lesson.Seen);
        lesson.Wait(1);
        Assert.Equal("Shooting", lesson.Seen);
    }

    [Fact]
    public void WhatSavesALifeWaitsForNothing()
    {
        using var lesson = new Lesson(Capturing, Captured, TimeToHeal);
        var avatar = lesson.State.WorldState.AvatarVolatile[Lesson.Me]!;
        var tower = lesson.AddTower(Point.Capturing, OwnTeam, SingleTeam);
        lesson.Wait(Pause);
        tower.State = Point.Captured;
        lesson.Wait(1);
        Assert.Equal("Captured", lesson.Seen);
        var ring = avatar.StandingAtPointId;
        avatar.StandingAtPointId = 0;
        lesson.SetHealth(0.2f);
        lesson.Wait(0.5);
        Assert.Equal("TimeToHeal", lesson.Seen);

        // In the ring the advice has been followed.
        avatar.StandingAtPointId = ring;
        lesson.Wait(0.5);
        Assert.Equal("", lesson.Seen);
    }

    [Fact]
    public void TakingATowerIsPraisedAtOnce()
    {
        using var lesson = new Lesson(Capturing, Captured);
        var tower = lesson.AddTower(Point.Capturing, OwnTeam, SingleTeam);
        lesson.Wait(Pause);
        Assert.Equal("Capturing", lesson.Seen);
        tower.State = Point.Captured;
        lesson.Wait(1);
        Assert.Equal("Captured", lesson.Seen);
        Assert.Null(lesson.Model.GetFlag(Capturing));
    }

    [Fact]
    public void OnlyDamageToOneEnemyTeachesShootingAndTheLastHintGoesToo()
    {
        using var lesson = new Lesson(Shooting);
        lesson.Put(Lesson.Enemy, 0, 30);
        lesson.Wait(Pause);
        lesson.Hit(Lesson.Enemy, 300);
        lesson.Hit(Lesson.Me + 3, 300);
        Assert.False(lesson.Model.TutorialIsCompleted);
        lesson.Hit(Lesson.Enemy, 300);
        lesson.Wait(1);
        Assert.Equal((true, ""), (lesson.Model.TutorialIsCompleted, lesson.Seen));
    }

    [Fact]
    public void TheNearestWholeWeakSpotIsTheOneToHit()
    {
        using var lesson = new Lesson(KillTowersWeakSpot);
        lesson.AddTower(Point.Captured, OtherTeam);
        var spots = lesson.State.WorldState.TowerWeakSpot;
        lesson.Hit(0, 3000, spots.IdAt(0));
        lesson.Hit(0, 3000, spots.IdAt(2));
        Assert.False(lesson.Model.TutorialIsCompleted);
        lesson.Hit(0, 1300, spots.IdAt(1));
        Assert.True(lesson.Model.TutorialIsCompleted);
    }

    /// <summary>He would shoot at the rock. The hint itself neither blinks nor uses itself up as he passes one.</summary>
    [Fact]
    public void AWeakSpotBehindARockLosesItsMark()
    {
        using var lesson = new Lesson(KillTowersWeakSpot);
        lesson.AddTower(Point.Captured, OtherTeam);
        lesson.Wait(Pause);
        var mark = lesson.Widget.TowerTargets.TargetPrefab.GetComponent<CanvasGroup>()!;
        Assert.Equal(("WeakSpot", 1), (lesson.Seen, mark.Alpha));
        lesson.AddRock(15);
        lesson.Wait(10);
        Assert.Equal(("WeakSpot", 0), (lesson.Seen, mark.Alpha));
    }

    [Fact]
    public void ASkipPutsAwayOneHintAndTheKeySwitchesAllOffAndOn()
    {
        using var lesson = new Lesson(Running, Rotation, GameGoal, Shooting);
        lesson.AddTower(Point.Captured, OtherTeam);
        lesson.Put(Lesson.Enemy, 0, 30);
        foreach (var hint in (string[])["Running", "Rotation", "Shooting"])
        {
            lesson.Wait(Pause);
            Assert.Equal(hint, lesson.Seen);
            // The second press meets a hint that is folding away.
            lesson.Press(Key.X);
            lesson.Wait(0.04);
            lesson.Press(Key.X);
        }

        lesson.Wait(Pause);
        Assert.Equal("GameGoal", lesson.Seen);
        lesson.Press(Key.H);
        lesson.StartProgram();
        lesson.Wait(10);
        Assert.Equal("", lesson.Seen);
        lesson.Press(Key.H);
        lesson.Wait(1);
        Assert.Equal("GameGoal", lesson.Seen);
    }

    [Fact]
    public void AllHintsGoAfterAsManySkipsAsTheDatabaseSays()
    {
        using var lesson = new Lesson(Running, Rotation, GameGoal);
        lesson.Runtime.Content!.Load<TutorialDb>("tutorialdb.asset").SkipFlagsCount = 2;
        lesson.StartMatch();
        for (var skip = 0; skip < 2; skip++)
        {
            lesson.Wait(Pause);
            Assert.False(lesson.Widget.TutorialDisabledTooltip.Active);
            lesson.Press(Key.X);
        }

        Assert.True(lesson.Widget.TutorialDisabledTooltip.Active);
        lesson.Wait(10);
        Assert.Equal("", lesson.Seen);
    }

    [Fact]
    public void AHintThatWasUpAtTheEndOfAMatchComesAgainUntilItIsGivenUp()
    {
        using var lesson = new Lesson(Running);
        var flag = lesson.Model.GetFlag(Running)!;
        for (var match = 0; match < flag.Settings.MaxViewCount; match++)
        {
            lesson.Wait(Pause);
            Assert.Equal("Running", lesson.Seen);
            lesson.StartMatch();
        }

        Assert.Equal(TutorialFlagResult.Ignored, flag.Result);
    }

    [Fact]
    public void WatchingTheFightAllocatesNothing()
    {
        using var lesson = new Lesson([.. Enum.GetValues<TutorialFlagType>().Where(type => type is > GameGoal and < ChooseTharn)]);
        lesson.Put(Lesson.Enemy, 0, 30);
        lesson.AddTower(Point.Captured, OtherTeam, SingleTeam);
        lesson.Wait(Pause);
        Assert.Equal("Shooting", lesson.Seen);
        var before = GC.GetAllocatedBytesForCurrentThread();
        lesson.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private static void AddTowers(Lesson lesson, Point nearest)
    {
        lesson.AddTower(Point.Captured, OtherTeam, z: 40);
        lesson.AddTower(nearest, OwnTeam, z: 10);
    }

    private static void AddTowerBehindARock(Lesson lesson)
    {
        lesson.AddTower(Point.Captured, OtherTeam);
        lesson.AddRock(15);
    }

    /// <summary>Behind a rock or, with the camera turned away, beside the picture.</summary>
    private static void AddSpringOutOfSight(Lesson lesson, float turn)
    {
        lesson.AddZone(10, false);
        lesson.Camera.BattleCamera.Transform.Rotation = Rotations.Yaw(turn);
        if (turn == 0) lesson.AddRock(5);
    }

    private static void Eliminate(Lesson lesson, string name)
    {
        lesson.State.RuleBook.Match[SingletonUtils.EntityId]!.Mode = MatchMode.Elimination;
        Cases[name].Arrange(lesson);
    }

    private static void KillAt(Lesson lesson, Point state, uint team = OtherTeam)
    {
        lesson.AddTower(state, team);
        lesson.Kill(Lesson.Me);
    }

    private static void KillWithATowerHalfTaken(Lesson lesson)
    {
        lesson.AddTower(Point.Capturing, OtherTeam);
        KillAt(lesson, Point.Captured);
    }

    /// <summary>Its maximum has taken over what the health has lost.</summary>
    private static void HurtUnderCarapace(Lesson lesson, float carapace)
    {
        HurtAt(lesson, 1, OwnTeam, null);
        var health = lesson.State.WorldState.Health[Lesson.Me]!;
        health.CurrentHealth = health.MaxHealth = 300;
        lesson.State.WorldState[Lesson.Me]!.AddCarapace(2000, carapace);
    }

    private static void HurtAt(Lesson lesson, float health, uint team, CaptureContestState? standing = SingleTeam)
    {
        lesson.AddTower(Point.Captured, team, standing);
        lesson.SetHealth(health);
    }
}
