/*
 * Runs a whole match in a small test arena and checks how the simulation meets the physics world:
 * movement, navigation, raycasts, overlaps, target search, rewinding, weapon mounts and zones.
 * Tests place creatures through ArenaMatch, write input or components straight into the world
 * state, and call Tick. The tick carries state into physics bodies, so a position or entity
 * changed in the state needs a tick before queries on World can see it. Changes made on a body or
 * map object itself show without one. The helpers at the end set input, add weak spots, fire a ray
 * and compare results.
 */
using System.Numerics;
using Engine;
using Engine.Navigation;
using Match.Testing;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Match.Tests.Physics;

public sealed class TharnWorldTests : IDisposable
{
    private const int Spots = 2;
    /// <summary>
    /// Shared by the tests of this class, whereas the match is made anew for each test, so a test
    /// should change the match and leave these settings alone.
    /// </summary>
    private static readonly TestArena Arena = new()
    {
        TharnWeakSpots = Spots, HasDestructible = true, HasDamageZone = true,
        HasSafeZones = true
    };
    private readonly ArenaMatch _match = new(Arena);

    public void Dispose() => _match.Dispose();

    private ITharnWorld World => _match.World;

    [Fact]
    public void CreaturesWalkUpTheRampStopAtTheWallAndFallOffThePlatform()
    {
        // At half a unit per tick, 40 ticks carry the climber from z -20 to 0, up to height 3. The
        // walker would reach x 90 in that time, so the wall must have held it back.
        var climber = _match.AddTharn(new Vector3(-30, 0, -20));
        var walker = _match.AddTharn(new Vector3(70, 0, 0), tharnDbId: 4);
        Walk(climber, Vector2.UnitY);
        Walk(walker, Vector2.UnitX);
        _match.Tick(40);
        Near(new Vector3(-30, 3, 0), _match.PositionOf(climber), 0.1f);
        Near(new Vector3(TestArena.HalfSize - 2.5f, 0, 0), _match.PositionOf(walker), 0.1f);

        Walk(climber, Vector2.UnitX);
        // Another 10 units along x take the climber over the edge and leave time to land, so both
        // its height and its vertical speed are back at zero.
        _match.Tick(20);
        Assert.Equal(0, _match.PositionOf(climber).Y, 2);
        Assert.Equal(0, _match.State.WorldState.Movement[climber]!.VelocityPerTick.Y);
        // This distance covers a single tick; summed over the 60 ticks it would be about 30.
        Assert.Equal(0.5f, _match.State.WorldState.Movement[climber]!.TravelledDistance, 2);
    }

    /// <summary>Beyond the land, or between walls too steep to stand on.</summary>
    [Fact]
    public void WhoNeverLandsFallsNoFasterThanHisSpeedTravels()
    {
        // If each tick added the 0.49 seen in the knock-back test, 300 ticks would give a speed of
        // -147. The lower bound of -100 therefore shows that the speed is limited, and the upper
        // one that the creature really falls.
        var id = _match.AddTharn(new Vector3(3 * TestArena.HalfSize, 0, 0));
        _match.Tick(300);
        Assert.InRange(_match.State.WorldState.Movement[id]!.VelocityPerTick.Y, -100, -5);
    }

    /// <summary>The low block in the way stops everybody, and the gap beside the tower is narrow for a giant.</summary>
    [Theory]
    [InlineData(2, TharnSize.S)]
    [InlineData(1, TharnSize.M)]
    [InlineData(3, TharnSize.L)]
    [InlineData(4, TharnSize.XL)]
    public void CreaturesOfAllSizesFindTheirWayToTheOtherSide(int tharnDbId, TharnSize size)
    {
        var navigation = MapNavigation.GetWorld(Arena.GetMapPrefab(TestArena.MapId));
        var mask = NavigationAreas.GetMask(size);
        var path = new NavigationPath();
        var start = new Vector3(-12, 0, -60);
        // The wished place may not be walkable for a big creature, so the goal is the point found
        // within 20 units under the mask of this size.
        Assert.True(navigation.SamplePosition(new Vector3(-12, 0, 31), 20, mask, out var goal));
        Assert.True(navigation.CalculatePath(start, goal, mask, path));
        Assert.Equal(NavigationPathStatus.Complete, path.Status);

        var id = _match.AddTharn(start, tharnDbId: tharnDbId);
        // Corner 0 is the start itself, so the walk heads for corner 1.
        var corner = 1;
        // The tick limit ends the walk of a creature that got stuck, and the distance check after
        // the loop then fails.
        for (var tick = 0; tick < 400 && corner < path.Corners.Count; tick++)
        {
            var way = path.Corners[corner] - _match.PositionOf(id);
            // A corner counts as reached within one unit, measured without height because the path
            // and the creature may differ in y. An offset of 0.6 in x and z gives 0.72 and moves
            // on to the next corner; the current tick still heads for the old one.
            corner += way.X * way.X + way.Z * way.Z < 1 ? 1 : 0;
            Walk(id, Vectors.Normalize(new Vector2(way.X, way.Z)));
            _match.Tick();
        }

        // The tolerance has to exceed the one unit at which the last corner already counts as
        // reached.
        Near(goal, _match.PositionOf(id), 1.5f);
    }

    [Fact]
    public void KnockBackAndRootOverrideTheInput()
    {
        var id = _match.AddTharn(new Vector3(0, 0, -40));
        Walk(id, Vector2.UnitX);
        var modifiers = _match.State.WorldState.EffectModifiers[id]!;
        modifiers.KnockBack = new Vector3(0, 2, 0);
        modifiers.Root = true;
        // The knock-back lifts the creature by its full 2 units in one tick, while the root
        // cancels the walk along x.
        _match.Tick();
        Near(new Vector3(0, 2, -40), _match.PositionOf(id), 0.01f);

        modifiers.KnockBack = Vector3.Zero;
        // With the root alone the creature hangs at height 2 for five ticks: neither input nor
        // gravity moves it.
        _match.Tick(5);
        Near(new Vector3(0, 2, -40), _match.PositionOf(id), 0.01f);

        modifiers.Root = false;
        // Haste makes the step 2.5 instead of the usual 0.5. Gravity is back as well and takes
        // 0.49 off the height in the first tick.
        _match.State.WorldState[id]!.AddCheatHaste();
        _match.Tick();
        Near(new Vector3(2.5f, 2 - 0.49f, -40), _match.PositionOf(id), 0.01f);
    }

    [Fact]
    public void WhoFallsOutOfTheArenaStaysWithinTheCodedRange()
    {
        var id = _match.AddTharn(new Vector3(0, -20, 0));
        _match.Tick(100);
        // Both bounds matter: the creature must have fallen past -600, yet must have been stopped
        // before leaving the range.
        Assert.InRange(_match.PositionOf(id).Y, -655.35f, -600f);
    }

    [Fact]
    public void ShotsMeetBodyPartsWeakSpotsShieldsAndWallsButNotTheShooter()
    {
        var shooter = _match.AddTharn(new Vector3(0, 0, -50), 1);
        var enemy = _match.AddTharn(new Vector3(0, 0, -40), 2);
        var shield = _match.AddShield(new Vector3(0, 0, -40), 2, 3f);
        // Ids run on in order of creation: the shield is enemy + 1 and the spots are enemy + 2 and
        // enemy + 3. The second spot, at two thirds of the height, is the one expected below.
        AddWeakSpots(enemy);
        _match.Tick();

        Assert.Equal((GameObjectType.Summon, shield), Shoot<IgnoreAlliedSummons>(shooter, 1.75f));
        // Of the own team it lets shots pass.
        _match.State.WorldState.TeamRef[shield]!.TeamId = 1;
        Assert.Equal((GameObjectType.TharnBodyPart, enemy), Shoot<IgnoreAlliedSummons>(shooter, 1.75f));
        // The weak spots are on the back, which the enemy turns to the shooter, at a third and two thirds of the height.
        Assert.Equal((GameObjectType.TharnWeakSpot, enemy + 3), Shoot<IgnoreSummons>(shooter, 3.5f * 2 / 3));
        // The shield now belongs to the shooter's team and still stops this ray, so it is the
        // filter that let the earlier shots through.
        Assert.Equal((GameObjectType.Summon, shield), Shoot<AcceptAll>(shooter, 1.75f));

        // With enemy and shield moved aside, the same ray runs on to the tower, which reports
        // entity id 0.
        _match.State.WorldState.CTransform[enemy]!.Position = new Vector3(20, 0, -40);
        _match.State.WorldState.CTransform[shield]!.Position = new Vector3(20, 0, -40);
        _match.Tick();
        Assert.Equal((GameObjectType.TowerBodyPart, 0u), Shoot<AcceptAll>(shooter, 1.75f));

        // A weak spot whose entity is gone stops nothing, one's own neither.
        _match.State.WorldState.TharnWeakSpot.Clear();
        Assert.Equal((GameObjectType.TowerBodyPart, 0u), Shoot<AcceptAll>(shooter, 3.5f * 2 / 3));
    }

    [Fact]
    public void OverlapsFindCreaturesOncePerColliderAndNeverWhatIsHidden()
    {
        var first = _match.AddTharn(new Vector3(0, 0, -40));
        var second = _match.AddTharn(new Vector3(3, 0, -40));
        _match.Tick();
        Assert.Equal([first, second], Ids(World.OverlapSphere(new Vector3(0, 1, -40), 5, LayerIds.TharnMask)));
        // The added 1 is the bit of layer 0, where the creature has another collider. It is
        // therefore listed twice, and callers that want each creature once must remove duplicates
        // themselves.
        Assert.Equal([first, first], Ids(World.OverlapSphere(new Vector3(0, 1, -40), 1, LayerIds.TharnMask | 1)));
        Assert.Equal([second], Ids(World.OverlapCapsule(new Vector3(5, 0, -40), new Vector3(5, 5, -40), 1, LayerIds.TharnMask)));
        Assert.Equal([second], Ids(World.OverlapBox(new Vector3(5, 1, -40), new Vector3(1), Quaternion.Identity, LayerIds.TharnMask)));
        // Nobody stands in the tower's trigger yet; the second creature is found there once it has
        // been moved to x 10.
        Assert.Empty(Ids(World.OverlapShape(World.Map!.Towers[0].Trigger!, LayerIds.TharnMask)));

        // Deleting the transform alone is enough to hide a creature: the next tick resets its body
        // index to -1, and overlaps no longer return it.
        _match.State.WorldState.CTransform.Delete(first);
        _match.State.WorldState.CTransform[second]!.Position = new Vector3(10, 0, 0);
        _match.Tick();
        Assert.Equal([second], Ids(World.OverlapShape(World.Map.Towers[0].Trigger!, LayerIds.TharnMask)));
        Assert.Equal(-1, _match.State.WorldState.Avatar[first]!.BodyIndex);
        Assert.Empty(Ids(World.OverlapSphere(new Vector3(0, 1, -40), 5, LayerIds.TharnMask)));
    }

    [Fact]
    public void AbilitiesFindEnemiesInSightWithinTheSector()
    {
        var search = new AbilityPhysics(World);
        var source = _match.AddTharn(new Vector3(0, 0, -40), 1);
        var friend = _match.AddTharn(new Vector3(0, 0, -36), 1);
        var ahead = _match.AddTharn(new Vector3(0, 0, -30), 2);
        var aside = _match.AddTharn(new Vector3(6, 0, -40), 2);
        // About 24 units away and 38 degrees off the view, so it is inside the range of 30 and the
        // 90 degree sector. Blocked sight is what keeps it out of the results.
        var hidden = _match.AddTharn(new Vector3(15, 0, -21), 2);
        _match.Tick();
        var state = _match.State;

        // The order is that of creation, not of distance: ahead is 10 away and comes before aside,
        // which is 6 away.
        Assert.Equal([ahead, aside], search.FindEnemiesInSphere(state, source, 30).ToArray().Select(found => found.EntityId));
        Assert.Equal(aside, search.FindClosestEnemyInSphere(state, source, 30)!.EntityId);
        // The angle is the full opening, so 90 reaches 45 degrees to either side. The creature at
        // aside stands at exactly 90 degrees and needs 180, where the edge still counts.
        Assert.Equal([ahead], search.FindEnemiesInSector(state, source, 30, 90).ToArray().Select(found => found.EntityId));
        Assert.Equal([ahead, aside], search.FindEnemiesInSector(state, source, 30, 180).ToArray().Select(found => found.EntityId));
        Assert.Null(search.FindClosestEnemyInSector(state, source, 3, 90));
        Assert.NotEqual(friend, hidden);

        state.WorldState.Input[source]!.LookPoint = new Vector3(0, 100, -40);
        // Nothing is hit overhead, so the result is false and the point is the end of the ray: the
        // origin at 1.75 plus 20 gives 21.75.
        Assert.False(search.RaycastLookPoint<AcceptAll>(state, source, 20, LayerIds.HitScanMask, out var far));
        Near(new Vector3(0, 21.75f, -40), far.Point, 0.001f);
    }

    [Fact]
    public void TheTimeMachineShowsThePastAndReturns()
    {
        var id = _match.AddTharn(new Vector3(0, 0, -40), 2);
        var shield = _match.AddShield(new Vector3(20, 0, -40), 2, 3f);
        var history = new GameStateHistory(_match.State.Pools, GameState.HistorySize);
        Walk(id, Vector2.UnitX);
        for (var i = 0; i < 12; i++)
        {
            _match.Tick();
            history.PutWithCopy(_match.State);
        }

        var present = _match.State;
        var machine = new TimeMachine(
            history, present, new ResetPhysicsSystem(World, true), new CreatePhysicsBodySystem(World), new FinalizePhysicsSystem(World),
            new SetTransformToPhysicsSystem(World));
        // This move comes after the last copy, and the tick that follows is not put into the
        // history, so the newest state exists in present alone.
        present.WorldState.CTransform[shield]!.Position = new Vector3(20, 0, -45);
        _match.Tick();

        Assert.Equal(3, machine.TravelToTime(3).Time);
        // Thirteen ticks at half a unit have taken the creature to x 6.5, so finding it around x 1
        // shows that its body went back.
        Assert.Equal([id], Ids(World.OverlapSphere(new Vector3(1, 1, -40), 0.1f, LayerIds.TharnMask)));
        // At time 3 the shield stood at z -40, yet it is found at its new place: the journey moves
        // creatures back but leaves shields where they are now.
        Assert.Equal([shield], Ids(World.OverlapSphere(new Vector3(20, 1, -45), 0.1f, 1 << LayerIds.ShieldWall)));
        Assert.Same(present, machine.TravelToTime(present.Time));
        Assert.Empty(Ids(World.OverlapSphere(new Vector3(1, 1, -40), 0.1f, LayerIds.TharnMask)));
        Assert.Equal([id], Ids(World.OverlapSphere(new Vector3(6.5f, 1, -40), 0.1f, LayerIds.TharnMask)));
        // A time from before the history leads to the present state, not to null or an exception.
        Assert.Same(present, machine.TravelToTime(-50));
    }

    [Fact]
    public void TargetsAreFoundThroughTheWorldState()
    {
        var registry = new TargetRegistry(World);
        var one = _match.AddTharn(new Vector3(0, 0, -40), 1);
        var spots = AddWeakSpots(one);
        var other = _match.AddTharn(new Vector3(0, 0, 40), 2);
        var near = _match.AddTharn(new Vector3(10, 0, -40), 2);
        var tower = _match.State.WorldState.CreateEntity();
        tower.AddAimAssist().TargetType = TargetType.Tower;
        // The tower is reached in steps: the entity names rule book row 1, the row names tower
        // index 0, and the map holds the target under that index.
        tower.AddCaptureTower().RulebookId = 1;
        _match.State.RuleBook.CaptureTower.Insert(1).TowerIndex = 0;
        _match.Tick();

        // The centre lies at half of the creature's height of 3.5.
        Assert.Equal(1.75f, registry.FindTarget(_match.State, one, out _)!.Center.Y, 3);
        Assert.Equal(spots[1], registry.FindTarget(_match.State, spots[1], out var type)!.EntityId);
        Assert.Equal(TargetType.TharnWeakSpot, type);
        Assert.Same(World.Map!.Towers[0].Target, registry.FindTarget(_match.State, tower.Id, out _));
        Assert.Null(registry.FindTarget(_match.State, 999, out _));
        Assert.False(registry.IsVisible(_match.State, one, other));
        Assert.True(registry.IsVisible(_match.State, one, near));
        Assert.True(registry.IsVisible(_match.State, one, tower.Id));
    }

    [Fact]
    public void WeaponsTurnWithinTheirAngles()
    {
        // A yaw of 90 turns the creature to face positive x, so the limits set below allow the
        // half circle on that side.
        _match.AddTharn(new Vector3(0, 0, -40), yaw: 90);
        _match.Tick();
        var mount = (MountPointSettings)World.Tharns[0].MountPoints[0];
        mount.MinYAngle = -90;
        mount.MaxYAngle = 90;
        var aim = new Vector3(30, 20, -50);
        Assert.True(mount.LookAt(aim));
        Near(Vectors.Normalize(aim - mount.WeaponPosition), mount.WeaponDirection, 0.001f);
        // The point lies behind the creature, so LookAt returns false. The weapon has turned
        // towards negative x all the same, so false does not mean that it kept its direction.
        Assert.False(mount.LookAt(new Vector3(-30, 0, -40)));
        Assert.True(mount.WeaponDirection.X < 0);

        mount.SetRotation(-30, 20);
        Assert.Equal(-30, mount.LeverAngleY, 3);
        Assert.Equal(20, mount.GunAngleX, 3);
    }

    [Fact]
    public void ABrokenBlockOpensTheWay()
    {
        var block = World.Map!.DestructibleObjects[0];
        Assert.True(World.IsTargetObscured(new Vector3(40, 1, -10), new Vector3(40, 1, 10), LayerIds.GeometryAndWallsMask));
        // No tick runs between the switch and the query, so the block opens and closes the line at
        // once.
        block.GeometrySetActive(false);
        Assert.False(World.IsTargetObscured(new Vector3(40, 1, -10), new Vector3(40, 1, 10), LayerIds.GeometryAndWallsMask));
        block.GeometrySetActive(true);
        Assert.True(World.IsTargetObscured(new Vector3(40, 1, -10), new Vector3(40, 1, 10), LayerIds.GeometryAndWallsMask));
        Assert.Equal(0.02f, World.Map.DamageZones[0].Speed, 5);
    }

    [Fact]
    public void ASafeZoneTellsComingAndGoingOnce()
    {
        var zone = (SafeZone)World.Map!.SafeZones[0];
        // The creature stands exactly one radius away and several units up. It still counts as
        // inside, so the border belongs to the zone and height adds nothing to the distance.
        var id = _match.AddTharn(zone.Position + new Vector3(zone.Radius, 5, 0));
        _match.Tick();
        var body = World.Tharns[_match.State.WorldState.Avatar[id]!.BodyIndex];
        // The call remembers its last answer: the first one reports the entry and the next one
        // presence, with nothing moved in between. A second caller would therefore swallow the
        // change.
        Assert.Equal(SafeZonePresentState.EnterZone, zone.IsTharnInZone(body));
        Assert.Equal(SafeZonePresentState.InZone, zone.IsTharnInZone(body));
        // The body is moved directly, so the zone sees the new place without a tick.
        body.Position += Vector3.UnitX;
        Assert.Equal(SafeZonePresentState.ExitZone, zone.IsTharnInZone(body));
        Assert.Equal(SafeZonePresentState.OffZone, zone.IsTharnInZone(body));
    }

    private void Walk(uint id, Vector2 direction) => _match.State.WorldState.Movement[id]!.MovementDirection = direction;

    /// <summary>
    /// Creates the entities in the state; rays can meet the spots after the next tick. The returned
    /// ids follow the spot index.
    /// </summary>
    private uint[] AddWeakSpots(uint avatarId)
    {
        var ids = new uint[Spots];
        for (var i = 0; i < Spots; i++)
        {
            var spot = _match.State.WorldState.CreateEntity();
            (spot.AddTharnWeakSpot().AvatarId, spot.TharnWeakSpot!.WeakSpotIndex) = (avatarId, i);
            spot.AddAimAssist().TargetType = TargetType.TharnWeakSpot;
            ids[i] = spot.Id;
        }

        return ids;
    }

    /// <summary>Straight ahead along z at a height above the ground.</summary>
    private (GameObjectType Type, uint EntityId) Shoot<TFilter>(uint shooter, float height) where TFilter : struct, IHitFilter
    {
        var origin = _match.PositionOf(shooter) + new Vector3(0, height, 0);
        // A hit on something without a gameplay object gives Undefined and id 0, and a miss gives
        // the default pair, so neither throws.
        return PhysicsUtils.IgnoreSelfRaycast<TFilter>(
            World, _match.State, shooter, origin, Vector3.UnitZ, 200, LayerIds.HitScanMask, out var hit)
            ? (hit.GameplayObject?.Type ?? GameObjectType.Undefined, hit.GameplayObject?.EntityId ?? 0)
            : default;
    }

    private static uint[] Ids(ReadOnlySpan<IGameplayObject> objects) => Array.ConvertAll(objects.ToArray(), found => found.EntityId);

    private static void Near(Vector3 expected, Vector3 actual, float tolerance) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"Expected {expected}, was {actual}");
}
