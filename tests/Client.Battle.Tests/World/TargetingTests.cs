using System.Numerics;
using Match.Testing;
using Tharn.Common;

namespace Client.Battle.Tests;

public sealed class TargetingTests : IDisposable
{
    private static readonly Vector3 Ahead = BattleStage.Open + new Vector3(0, 0, 20);

    /// <summary>As seen from the player's half.</summary>
    private static readonly Vector3 BehindWall = new(15, 0, -18);

    private readonly BattleStage _stage = new(new TestArena { TharnWeakSpots = 2 });

    private TargetInfo? Target => _stage.World.Targeting.CurrentTarget;

    [Theory]
    [InlineData(BattleStage.OtherTeam, false, false)]
    [InlineData(BattleStage.OtherTeam, true, true)]
    [InlineData(BattleStage.OwnTeam, true, false)]
    public void RestsOnWhoIsUnderTheCrosshairAndLocksEnemiesShotAt(uint team, bool isFiring, bool isLocked)
    {
        var other = _stage.AddTharn(Ahead, team);
        _stage.Start().Step(5);
        _stage.AimAt(Ahead);
        _stage.IsFiring = isFiring;
        _stage.Step(6);

        Assert.Equal(other, Target?.EntityId);
        Assert.Equal(isLocked, Target!.IsLocked);
        Assert.Equal(20, Target.WorldDistance, 1f);
    }

    /// <summary>Outline, distance and bar are the creature's, and hiding hides all of it.</summary>
    [Fact]
    public void RestsOnTheCreatureWhoseWeakSpotIsUnderTheCrosshair()
    {
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        var spot = _stage.State.WorldState.CreateEntity(other + 1);
        spot.AddTharnWeakSpot().AvatarId = other;
        spot.AddAimAssist().TargetType = TargetType.TharnWeakSpot;
        spot.AddTeamRef(BattleStage.OtherTeam);
        _stage.Start().Step(5);
        _stage.AimAt(Ahead - new Vector3(0, 0.6f, 0));
        _stage.IsFiring = true;
        _stage.Step(6);
        Assert.Equal(other, Target?.EntityId);
        Assert.True(Target!.TargetExactPosition.Z < Ahead.Z - 1, "Shots still go to the spot.");

        _stage.State.WorldState.EffectModifiers[other]!.Invisible = true;
        _stage.Step();
        Assert.Null(Target);
    }

    [Fact]
    public void LooksThroughWhoHidesAndFindsWhoStandsBehind()
    {
        var hidden = _stage.AddTharn(Ahead - new Vector3(0, 0, 3), BattleStage.OtherTeam);
        var open = _stage.AddTharn(Ahead + new Vector3(0, 0, 3), BattleStage.OtherTeam);
        var modifiers = _stage.State.WorldState.EffectModifiers[hidden]!;
        (modifiers.Invisible, modifiers.InvisibleByAbility) = (true, true);
        _stage.Start().Step(5);
        _stage.AimAt(Ahead);
        _stage.Step(6);
        Assert.Equal(open, Target?.EntityId);

        (modifiers.Invisible, modifiers.InvisibleByAbility) = (false, false);
        _stage.Step(6);
        Assert.Equal(hidden, Target?.EntityId);
    }

    [Theory]
    [InlineData("hides")]
    [InlineData("walks behind a wall")]
    [InlineData("runs out of the picture")]
    [InlineData("dies")]
    [InlineData("is watched from above")]
    public void LetsGoOfALockedTargetThat(string happening)
    {
        var place = BehindWall + new Vector3(9, 0, -14);
        _stage.MoveTo(_stage.ClientId, BehindWall - new Vector3(0, 0, 30));
        var other = _stage.AddTharn(place, BattleStage.OtherTeam);
        _stage.Start().Step(5);
        _stage.AimAt(place);
        _stage.IsFiring = true;
        _stage.Step(6);
        _stage.IsFiring = false;
        Assert.True(Target?.IsLocked);

        // For moments it may be lost from sight.
        _stage.Step(2);
        Assert.True(Target?.IsLocked);
        switch (happening)
        {
            case "hides":
                _stage.State.WorldState.EffectModifiers[other]!.Invisible = true;
                break;
            case "walks behind a wall":
                _stage.MoveTo(other, BehindWall);
                _stage.AimAt(BehindWall);
                break;
            case "runs out of the picture":
                _stage.MoveTo(other, BehindWall - new Vector3(0, 0, 45));
                break;
            case "dies":
                _stage.Kill(other, _stage.ClientId);
                break;
            case "is watched from above":
                _stage.State.WorldState.EffectModifiers[_stage.ClientId]!.ArtilleryMode = true;
                break;
        }

        _stage.Step(40);
        Assert.False(Target is { IsLocked: true });
    }

    [Fact]
    public void ShotsGoToALockedTargetNearTheCrosshairByThemselves()
    {
        _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.Start().Step(5);
        _stage.AimAt(Ahead);
        _stage.IsFiring = true;
        _stage.Step(6);
        Assert.True(Target!.IsAutoAim);
        Assert.Equal(Target.TargetExactPosition.X, _stage.Input.LookPoint.X, 0.1f);

        // Aside of it the player aims for himself.
        _stage.AimAt(Ahead + new Vector3(5, 0, 0));
        _stage.Step(2);
        Assert.False(Target is { IsAutoAim: true });
        Assert.True(_stage.Input.LookPoint.X > Ahead.X + 2, $"{_stage.Input.LookPoint}");
    }

    public void Dispose() => _stage.Dispose();
}
