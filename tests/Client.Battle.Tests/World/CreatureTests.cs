using System.Numerics;
using Client.Effects;
using Client.Testing;
using Engine;
using Engine.Tests;
using Match.Testing;
using Tharn.Common;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Systems;

namespace Client.Battle.Tests;

public sealed class CreatureTests : IDisposable
{
    private static readonly Vector3 Ahead = BattleStage.Open + new Vector3(0, 0, 15);

    private readonly BattleStage _stage = new();

    [Fact]
    public void ABodyComesWhenItIsLoadedAndLiesThereForAWhileWhenItsCreatureDies()
    {
        GiveBones();
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.Resources.IsSlow = true;
        _stage.Start().Step(5);
        Assert.Null(FindBody(other));
        Assert.Equal(SpawnPlaceState.Loading, _stage.World.SpawnPlaces.TryGet(other, out _));

        _stage.Resources.Deliver();
        _stage.Step();
        var body = FindBody(other)!;
        Assert.Equal(Ahead, body.Transform.Position);
        Assert.Equal(SpawnPlaceState.Ready, _stage.World.SpawnPlaces.TryGet(other, out _));
        Assert.Equal(SpawnPlaceState.Ready, _stage.World.SpawnPlaces.TryGet(other + 2, out var weapon));
        Assert.IsType<WeaponBehaviour>(weapon);

        _stage.Kill(other, _stage.ClientId);
        _stage.Step(20);
        Assert.Null(FindBody(other));
        Assert.True(body.SceneObject.Active);
        Assert.Equal(VfxState.FadeIn, StateOf(body, "Death"));
        Assert.Empty(_stage.Errors);
        // Nothing new attaches to the dead.
        Assert.Equal(SpawnPlaceState.NotFound, _stage.World.SpawnPlaces.TryGet(other, out _));

        _stage.Step(100);
        Assert.False(body.SceneObject.Active);

        // The same body serves the next life, with nothing left of its death.
        _stage.Respawn(other, Ahead, Quaternion.Identity);
        _stage.Step(10);
        Assert.Same(body, FindBody(other));
        Assert.True(body.SceneObject.Active);
        Assert.False(IsOn(other, "Death"));
        Assert.Equal(0, body.GetComponent<Gait>()!.Death);
    }

    /// <summary>Who runs away and shoots back aims there all the time, a little to this side and a little to that.</summary>
    [Fact]
    public void NothingWhirlsAroundWhereTheAimPassesTheTail()
    {
        GiveBones();
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        var weapon = _stage.State.WorldState.WeaponTransform[other + 2]!;
        weapon.LeverAngleY = 176;
        _stage.Start().Step(40);
        var (gait, head) = (FindBody(other)!.GetComponent<Gait>()!, FindBody(other)!.GetComponent<ModelInstance>()!.FindBone("Head")!);
        var looked = head.Forward;

        weapon.LeverAngleY = -176;
        for (var tick = 0; tick < 20; tick++)
        {
            _stage.Step();
            Assert.InRange(MathF.Cos(gait.AimYaw), -1, -0.99f);
            Assert.InRange(Vector3.Distance(looked, head.Forward), 0, 0.4f);
        }
    }

    /// <summary>Whatever it aimed at: it turns to the front once, and stays there.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(-176)]
    public void AFallingCreaturesWeaponDoesNotWhirlAround(float aim)
    {
        GiveBones();
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.State.WorldState.WeaponTransform[other + 2]!.LeverAngleY = aim;
        _stage.Start().Step(5);
        var gun = ModelInstance.Create(
            new Model { Rig = new Rig { Bones = [new("Turntable", -1, default), new("Barrel", 0, default)] } }, "Gun");
        gun.Transform.SetParent(_stage.World.Bodies.FindBody(other).Weapons[0].MountPoint!.Lever!, false);
        gun.AddComponent<Turret>().Carrier = FindBody(other)!.GetComponent<Gait>();
        _stage.Step(20);
        var (barrel, front) = (gun.FindBone("Barrel")!, FindBody(other)!.Transform.Forward);

        _stage.Kill(other, _stage.ClientId);
        var ahead = Vector3.Dot(barrel.Forward, front);
        for (var tick = 0; tick < 40; tick++)
        {
            _stage.Step();
            var now = Vector3.Dot(barrel.Forward, front);
            Assert.InRange(now, MathF.Min(ahead, 0.8f) - 0.05f, 1);
            ahead = now;
        }

        Assert.InRange(ahead, 0.8f, 1);
    }

    [Fact]
    public void WhoIsDeadBeforeHisBodyIsLoadedNeverGetsOne()
    {
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.Resources.IsSlow = true;
        _stage.Start().Step();
        _stage.Kill(other, _stage.ClientId);
        _stage.Step();
        _stage.Resources.Deliver();
        _stage.Step(3);
        Assert.Null(FindBody(other));

        // Nobody waits for it either, and the next one can load.
        _stage.Resources.IsSlow = false;
        _stage.Respawn(other, Ahead, Quaternion.Identity);
        _stage.Step(2);
        Assert.NotNull(FindBody(other));
        Assert.Empty(_stage.Errors);
    }

    [Fact]
    public void WhoseHeadIsInAWallIsSeenWhereShotsMeetHim()
    {
        GiveBones();
        var other = _stage.AddTharn(new Vector3(TestArena.HalfSize - 0.5f, 0, 20), BattleStage.OtherTeam);
        _stage.State.WorldState.CTransform[other]!.Rotation = Rotations.Yaw(90);
        _stage.Start().Step(40);
        Assert.Equal(_stage.PositionOf(other), FindBody(other)!.Transform.Position);
    }

    [Fact]
    public void OnlyTheCreatureThatIsAimedAtIsOutlinedInTheColourOfItsSide()
    {
        var (enemy, friend) = (_stage.AddTharn(Ahead, BattleStage.OtherTeam),
            _stage.AddTharn(Ahead + new Vector3(8, 0, 0), BattleStage.OwnTeam));
        _stage.Start().Step(5);
        Look(Ahead);
        Assert.Equal((true, false), (IsOn(enemy, "EnemyTargetOutline"), IsOn(friend, "FriendTargetOutline")));

        Look(Ahead + new Vector3(8, 0, 0));
        Assert.Equal((false, true), (IsOn(enemy, "EnemyTargetOutline"), IsOn(friend, "FriendTargetOutline")));

        Look(Ahead + new Vector3(-8, 0, 0));
        Assert.Equal((false, false), (IsOn(enemy, "EnemyTargetOutline"), IsOn(friend, "FriendTargetOutline")));

        // Nobody aims at the dead.
        Look(Ahead);
        var body = FindBody(enemy)!;
        _stage.Kill(enemy, _stage.ClientId);
        _stage.Step(10);
        Assert.Equal(VfxState.Disabled, StateOf(body, "EnemyTargetOutline"));
    }

    [Fact]
    public void WhoHidesFadesOutWithHisWeaponsAndComesBack()
    {
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.Start().Step(5);
        var modifiers = _stage.State.WorldState.EffectModifiers[other]!;
        var (weapon, sound) = (_stage.World.Bodies.FindBody(other).Weapons[0], new Loudspeaker());
        _stage.Runtime.Sound = sound;
        var fire = BattleStage.OpenContent().Load<SceneObject>("muzzle_firethrower.prefab").Instantiate().GetComponent<ShotFxBehavior>()!;
        foreach (var isHidden in (ReadOnlySpan<bool>)[false, true, false])
        {
            (modifiers.Invisible, modifiers.InvisibleByAbility) = (isHidden, isHidden);
            for (var shot = 0; shot < 20; shot++)
            {
                _stage.Step();
                fire.SitOn(weapon.Transform);
                fire.Play();
            }

            Assert.Equal((!isHidden, !isHidden), (fire.ParticleSystem!.IsEmitting, sound.Made[^1].IsPlaying));
            Assert.Equal(isHidden, IsOn(other, "EnemyInvisible"));
            Assert.Equal(!isHidden, _stage.World.Bodies.FindBody(other).Weapons[0].SceneObject.Active);
        }

        // The dead hide no more.
        (modifiers.Invisible, modifiers.InvisibleByAbility) = (true, true);
        _stage.Step(20);
        var body = FindBody(other)!;
        _stage.Kill(other, _stage.ClientId);
        _stage.Step(10);
        Assert.Equal((VfxState.Disabled, VfxState.FadeIn), (StateOf(body, "EnemyInvisible"), StateOf(body, "Death")));
    }

    [Fact]
    public void TheShotsOfEachLifeCountAnewAlsoWhereNobodySawTheLastOneEnd()
    {
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.Start().Step(5);
        using var weapons = new CountedWeapons(_stage.World.Bodies);
        weapons.Update(_stage.State);
        var before = weapons.Lives;
        _stage.State.WorldState.Avatar[other]!.LastSpawnTick = _stage.State.Time;
        for (var frame = 0; frame < 3; frame++)
        {
            _stage.Step();
            weapons.Update(_stage.State);
        }

        Assert.Equal((2, 3), (before, weapons.Lives));
    }

    [Fact]
    public void ABodyShownAheadOfTheServerStaysUntilTheServerHasDecided()
    {
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.State.WorldState.Avatar[other]!.LastSpawnTick = _stage.State.ServerTime + 10;
        _stage.Start().Step(2);
        var body = FindBody(other);
        Assert.NotNull(body);

        _stage.State.WorldState.CTransform.Delete(other);
        _stage.Step(5);
        Assert.Same(body, FindBody(other));
        _stage.Step(5);
        Assert.Null(FindBody(other));
    }

    [Fact]
    public void WhoeverComesBackLooksAheadAgain()
    {
        _stage.Start().Step(5);
        _stage.Kill(_stage.ClientId, _stage.ClientId);
        _stage.Camera.ShowDeathSequence();
        _stage.Step(60);
        _stage.Camera.StopSequence();
        _stage.Respawn(_stage.ClientId, BattleStage.Open, Rotations.Yaw(90));
        _stage.Step(3);
        Assert.Equal(90, Rotations.ToEuler(_stage.Camera.CameraRotation).Y, 0.5f);
        Assert.InRange(Vectors.WrapAngle(Rotations.ToEuler(_stage.Camera.CameraRotation).X), -10, 15);
    }

    [Fact]
    public void WhoWatchesSeesWhatTheOtherAimsAt()
    {
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.State.WorldState.WeaponTransform[other + 2]!.Direction = -Vector3.UnitZ;
        _stage.Start().Step(5);
        _stage.Kill(_stage.ClientId, other);
        _stage.Model.SetCurrentPlayer(other);
        _stage.World.UpdateView(_stage.Model, spectator: true);
        Assert.Equal(-1, _stage.Camera.BattleCamera.Transform.Forward.Z, 0.2f);
    }

    /// <summary>No death sequence has brought the camera down, as when the last match ended in that stance.</summary>
    [Fact]
    public void WhoeverComesAfterTheViewFromAboveLooksAheadToo()
    {
        _stage.Start().Step(5);
        // Whose hand rests up there only finds his view as he left it.
        _stage.Hand.CameraControlDelta = new Vector2(0.01f, 0);
        var effects = _stage.State.WorldState.EffectList[_stage.ClientId]!;
        effects.Add().Type = EffectType.ArtilleryMode;
        _stage.Step(5);
        _stage.Kill(_stage.ClientId, _stage.ClientId);
        effects.DeleteAt(0);
        _stage.Step(5);
        _stage.Respawn(_stage.ClientId, BattleStage.Open, Rotations.Yaw(90));
        _stage.Step(3);
        Assert.Equal(90, Rotations.ToEuler(_stage.Camera.CameraRotation).Y, 0.5f);
    }

    [Fact]
    public void WhoIsInTheMiddleStaysThereAsTheViewGoesUpAndComesBack()
    {
        var place = BattleStage.Open + new Vector3(0, 0, 40);
        _stage.AddTharn(place, BattleStage.OtherTeam);
        _stage.Start().Step(20);
        _stage.AimAt(place);
        // Whose hand rests up there only finds his view as he left it.
        _stage.Hand.CameraControlDelta = new Vector2(0.01f, 0);
        var effects = _stage.State.WorldState.EffectList[_stage.ClientId]!;
        foreach (var isAbove in new[] { true, false })
        {
            if (isAbove) effects.Add().Type = EffectType.ArtilleryMode;
            else effects.DeleteAt(0);
            _stage.Step(2);
            Assert.Equal(isAbove, _stage.Camera.BattleCamera.Transform.Position.Y > 30);
            // There is nothing else than him over the ground.
            Assert.InRange(_stage.World.CameraUpdater.AimPoint.Y, 0.5f, 3.6f);
        }
    }

    [Fact]
    public void WhoLooksThroughHisScopeWhenTheMatchEndsIsSeenInTheResultAndLeavesNoZoomBehind()
    {
        var camera = _stage.Camera.BattleCamera;
        var usual = camera.FieldOfView;
        _stage.Start().Step(5);
        var result = new ResultCamera(camera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        _stage.State.WorldState.EffectList[_stage.ClientId]!.Add().Type = EffectType.Sniper;
        _stage.Step(20);
        var body = FindBody(_stage.ClientId)!.SceneObject;
        Assert.True(!body.Active && camera.FieldOfView < usual);

        result.Update(_stage.Model, 0.05f);
        var isSeen = body.Active;
        result.Dispose();

        Assert.Equal((true, usual), (isSeen, camera.FieldOfView));
    }

    /// <param name="isMatchGone">Before the results come.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyThePlayersTeamIsSeenWithTheResults(bool isMatchGone)
    {
        var friend = _stage.AddTharn(new Vector3(15, 0, -40), BattleStage.OwnTeam);
        var enemy = _stage.AddTharn(new Vector3(20, 0, -40), BattleStage.OtherTeam);
        _stage.Start().Step(5);
        using var result = new ResultCamera(_stage.Camera.BattleCamera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        _stage.Hand.IsShown = false;
        result.Update(_stage.Model, 0.05f);
        _stage.Hand.IsShown = true;
        result.Update(isMatchGone ? null : _stage.Model, 0.05f);
        Assert.True(result.ShowsStage);
        bool IsInPicture(uint id) => Vector3.Distance(FindBody(id)!.Transform.Position, FindBody(_stage.ClientId)!.Transform.Position) < 30;
        Assert.Equal((true, false), (IsInPicture(friend), IsInPicture(enemy)));
    }

    [Fact]
    public void AFriendBeforeTheLensIsGoneInTheFightAndWholeAfterIt()
    {
        _stage.Resources.GetAsset<SceneObject>("tharn1", _stage.Camera.BattleCamera.SceneObject)!.AddComponent<SkinnedMeshRenderer>();
        var friend = _stage.AddTharn(Ahead, BattleStage.OwnTeam);
        _stage.Start().Step(5);
        _stage.MoveTo(friend, _stage.Camera.BattleCamera.Transform.Position);
        _stage.Step(2);
        Assert.True(IsGone());
        _stage.State.WorldState.CreateEntity(SingletonUtils.EntityId).AddMatch().StateId = MatchState.PostCombat;
        _stage.Step(2);
        Assert.False(IsGone());

        // As a whole, so that it gives way at any distance.
        bool IsGone() => FindBody(friend)!.SceneObject.GetComponentInChildren<Renderer>()!.GivesWayWithin == float.MaxValue;
    }

    [Fact]
    public void WhoHidWhenTheMatchEndedIsWholeWithTheResults()
    {
        var friend = _stage.AddTharn(Ahead, BattleStage.OwnTeam);
        _stage.Start().Step(5);
        var modifiers = _stage.State.WorldState.EffectModifiers[friend]!;
        (modifiers.Invisible, modifiers.InvisibleByAbility) = (true, true);
        _stage.Step(20);
        Assert.True(IsOn(friend, "FriendInvisible"));
        using var result = new ResultCamera(_stage.Camera.BattleCamera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        result.Update(_stage.Model, 0.05f);
        result.Update(null, 0.05f);
        Assert.Equal(VfxState.Disabled, StateOf(FindBody(friend)!, "FriendInvisible"));
    }

    /// <summary>Time stands still with the results: whoever came with his head in the ground would leave it there.</summary>
    [Fact]
    public void WhoRanDownAHillWhenTheMatchEndedStandsUprightWithTheResults()
    {
        GiveBones();
        var friend = _stage.AddTharn(Ahead, BattleStage.OwnTeam);
        _stage.Start().Step(40);
        var (gait, neck) = (FindBody(friend)!.GetComponent<Gait>()!, FindBody(friend)!.GetComponent<ModelInstance>()!.FindBone("Neck")!);
        var upright = Posture();
        (gait.Ground, gait.Rush) = (static (_, z) => z * -0.5f, 1);
        _stage.Step(8);
        Assert.InRange(Vector3.Distance(upright, Posture()), 0.3f, 2);

        gait.Ground = null;
        using var result = new ResultCamera(_stage.Camera.BattleCamera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        result.Update(_stage.Model, 0.05f);
        _stage.Runtime.Clock.TimeScale = 0.01f;
        _stage.Runtime.Step(0.05);
        Assert.InRange(Vector3.Distance(upright, Posture()), 0, 0.1f);

        Vector3 Posture() => gait.Transform.InverseTransformDirection(neck.Forward);
    }

    [Fact]
    public void NoEnemyIsInThePictureOnceTheMatchIsOverNotEvenAFallenOne()
    {
        var friend = _stage.AddTharn(Ahead, BattleStage.OwnTeam);
        var enemy = _stage.AddTharn(Ahead + new Vector3(8, 0, 0), BattleStage.OtherTeam);
        var fallen = _stage.AddTharn(Ahead - new Vector3(8, 0, 0), BattleStage.OtherTeam);
        _stage.Start().Step(5);
        TharnBody[] bodies = [FindBody(friend)!, FindBody(enemy)!, FindBody(fallen)!];
        _stage.Kill(fallen, _stage.ClientId);
        _stage.Step(5);
        using var result = new ResultCamera(_stage.Camera.BattleCamera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        _stage.Hand.IsShown = false;
        result.Update(_stage.Model, 0.05f);
        Assert.Equal([true, false, false], bodies.Select(body => Vector3.Distance(body.Transform.Position, Ahead) < 100));
    }

    /// <summary>The match is won by the score while the whole team waits for its next creatures.</summary>
    [Theory]
    [InlineData(BattleStage.OwnTeam, false)]
    [InlineData(BattleStage.OtherTeam, true)]
    public void AnEnemyIsShownOnlyWhereNobodyElseStandsAndTheMatchIsNotWon(uint winner, bool isShown)
    {
        var enemy = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.State.WorldState.CreateEntity(SingletonUtils.EntityId).AddMatch().WinnerTeamId = winner;
        _stage.Start().Step(5);
        _stage.Kill(_stage.ClientId, enemy);
        _stage.Step(5);
        using var result = new ResultCamera(_stage.Camera.BattleCamera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        result.Update(_stage.Model, 0.05f);
        Assert.Equal(isShown, FindBody(enemy)!.Transform.Position.Y > -100);
    }

    /// <summary>On a way round him land would pass before the camera.</summary>
    [Fact]
    public void WhoWaitsForHisNextCreatureWhenTheMatchEndsSeesAFriendAtOnceAndFromNear()
    {
        var friend = _stage.AddTharn(Ahead, BattleStage.OwnTeam);
        _stage.Start().Step(5);
        _stage.Kill(_stage.ClientId, friend);
        _stage.Step(5);
        var view = _stage.Camera.BattleCamera.Transform;
        var to = FindBody(friend)!.Transform.Position;
        (view.Position, view.Rotation) = (to + new Vector3(30, 10, 0), Quaternion.Identity);
        using var result = new ResultCamera(_stage.Camera.BattleCamera, _stage.Physics, _stage.World.Bodies, _stage.Hand);
        _stage.Hand.IsShown = false;
        result.Update(_stage.Model, 0.05f);
        Assert.InRange(Vector3.Distance(view.Position, to), 5, 25);
        Assert.InRange(Vector3.Dot(view.Forward, Vector3.Normalize(to - view.Position)), 0.95f, 1);
    }

    [Fact]
    public void SeesWithHisOwnEyesAndWithThoseOfHisFriends()
    {
        // A high wall stands between the player and the enemy; a friend stands beside it.
        _stage.MoveTo(_stage.ClientId, new Vector3(15, 0, -40));
        var enemy = _stage.AddTharn(new Vector3(15, 0, -15), BattleStage.OtherTeam);
        var seen = _stage.AddTharn(new Vector3(30, 0, -40), BattleStage.OtherTeam);
        _stage.Start().Step(25);
        var eyes = _stage.World.Visibility;
        Assert.Equal((false, false), (eyes.IsDirectlyVisible(enemy), eyes.IsIndirectlyVisible(enemy)));
        Assert.Equal((true, true), (eyes.IsDirectlyVisible(seen), eyes.IsIndirectlyVisible(seen)));

        _stage.AddTharn(new Vector3(35, 0, -15), BattleStage.OwnTeam);
        _stage.Step(25);
        Assert.Equal((false, true), (eyes.IsDirectlyVisible(enemy), eyes.IsIndirectlyVisible(enemy)));

        // Nobody sees who is hidden.
        _stage.State.WorldState.EffectModifiers[seen]!.Invisible = _stage.State.WorldState.EffectModifiers[seen]!.InvisibleByAbility = true;
        _stage.Step(25);
        Assert.Equal((false, false), (eyes.IsDirectlyVisible(seen), eyes.IsIndirectlyVisible(seen)));
    }

    [Fact]
    public void AFrameAllocatesNothingOnceEverybodyIsThere()
    {
        for (var index = 0; index < 9; index++)
            _stage.AddTharn(Ahead + new Vector3(index * 4, 0, index), index % 2 == 0 ? BattleStage.OtherTeam : BattleStage.OwnTeam);
        _stage.Start();
        _stage.IsFiring = true;
        _stage.Step(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 200; frame++)
        {
            foreach (var player in _stage.State.WorldState.Avatar) _stage.State.WorldState.Health[player.Item1]!.CurrentHealth -= 1;
            _stage.Step();
        }

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>With the ticks that pass between the button and the first blow, and from there to the last one.</summary>
    [Theory]
    [InlineData(AbilityType.Bite, "Jaw", 5, 50)]
    [InlineData(AbilityType.TailSweep, "Tail", 7, 1)]
    [InlineData(AbilityType.Charge, "Neck", 9, 42)]
    [InlineData(AbilityType.Nova, "Neck", 11, 1)]
    public void ABodyIsUnderWayWhenItsBlowFallsAndStaysSoForTheNext(AbilityType type, string limb, int ticks, int more)
    {
        GiveBones();
        var other = _stage.AddTharn(Ahead, BattleStage.OtherTeam);
        _stage.State.RuleBook.CreateEntity(900).AddAbilityRules().Type = type;
        var ability = _stage.State.WorldState.CreateEntity(901).AddAbility();
        (ability.AvatarId, ability.RulesId, ability.Stage) = (other, 900, AbilityStage.Idle);
        _stage.Start().Step(40);
        var bone = FindBody(other)!.GetComponent<ModelInstance>()!.FindBone(limb)!;
        var rested = bone.Forward;

        ability.Stage = AbilityStage.FirstStageCharge;
        _stage.Step(ticks);
        ability.Stage = AbilityStage.FirstStage;
        _stage.Step();
        Assert.InRange(Vector3.Distance(rested, bone.Forward), 0.2f, 2);

        _stage.Step(more);
        Assert.InRange(Vector3.Distance(rested, bone.Forward), 0.2f, 2);

        ability.Stage = AbilityStage.SecondStage;
        _stage.Step();
        Assert.InRange(Vector3.Distance(rested, bone.Forward), 0.2f, 2);
    }

    public void Dispose() => _stage.Dispose();

    private static VfxState StateOf(TharnBody body, string effect) =>
        body.SceneObject.GetComponentInChildren<VfxManager>(true)!.GetEffectState(effect);

    private TharnBody? FindBody(uint id) => _stage.World.Bodies.FindBody(id).Body;

    /// <summary>To all that come after this. Without them nobody walks or falls.</summary>
    private void GiveBones() => _stage.Resources.GetAsset<SceneObject>("tharn1", _stage.Camera.BattleCamera.SceneObject)!
        .AddComponent<ModelInstance>().Model = Biped.Grow().Model;

    private bool IsOn(uint id, string effect) => StateOf(FindBody(id)!, effect) is VfxState.FadeIn or VfxState.Enabled;

    private void Look(Vector3 feet)
    {
        _stage.AimAt(feet);
        _stage.Step(10);
    }

    private sealed class CountedWeapons(ITharnBodyView bodies) : WeaponFxView<int>(null!, bodies)
    {
        public int Lives { get; private set; }

        protected override bool TryCreate(GameState gs, in TharnBodyData body, WeaponBehaviour weapon, out int data)
        {
            data = ++Lives;
            return true;
        }

        protected override void Update(GameState gs, uint weaponId, ref int data)
        {
        }

        protected override void Destroy(ref int data)
        {
        }
    }
}
