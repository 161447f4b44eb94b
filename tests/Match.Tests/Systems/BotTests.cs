using System.Numerics;
using Engine;
using Engine.Navigation;
using Engine.Physics;
using Match.Testing;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Net.Bots.States;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Tests.Systems;

public sealed class BotTests
{
    /// <summary>It knows of no wall and runs into a pocket that is open on one side only.</summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void ABotThatGetsNowhereTriesOutWhereItCanLeave(int openSide)
    {
        using var match = new RulesMatch();
        match.World.Physics.SetGeometry(BuildFloorAnd(
            (new Vector3(openSide * 1.5f, 2, 2), new Vector3(7, 4, 1)), (new Vector3(openSide * 1.5f, 2, -2), new Vector3(7, 4, 1)),
            (new Vector3(openSide * -2, 2, 0), new Vector3(1, 4, 5))));
        Assert.InRange(Walk(match, new OpenGround(), Vector3.Zero, new Vector3(0, 0, 30)), 60, 150);
    }

    /// <summary>Between a floor and a terrace, on a ledge too narrow for a way. The terrace is nearer, but nobody climbs it.</summary>
    [Fact]
    public void ABotBesideTheWaysReturnsToThoseThatItCanReach()
    {
        using var match = new RulesMatch();
        var geometry = BuildFloorAnd(
            (new Vector3(0, 1.5f, 15), new Vector3(60, 3, 30)), (new Vector3(0, 1, -0.5f), new Vector3(60, 2, 1)));
        match.World.Physics.SetGeometry(geometry);
        var ways = new NavigationWorld();
        ways.Add(NavigationBaker.Bake(geometry, MapNavigation.Agents, LayerIds.WalkMask, 0.8f), Vector3.Zero);
        Assert.InRange(Walk(match, new BotNavigation(ways), new Vector3(0, 2, -1.2f), new Vector3(0, 0, -30)), 50, 85);
    }

    /// <summary>It planned a straight way, but a wide bow has brought it behind a block.</summary>
    [Fact]
    public void ABotBesideItsWayFindsANewOne()
    {
        using var match = new RulesMatch();
        var ways = new BotNavigation(MapNavigation.GetWorld(new TestArena().GetMapPrefab(1)));
        var ticks = Walk(
            match, ways, new Vector3(45, 0, -45), new Vector3(15, 0, -10), id => match.MoveTo(id, new Vector3(15, 0, -45)));
        Assert.InRange(ticks, 30, 110);
    }

    /// <summary>Where it passes its time it rests now and then, and at a tower it waits; but not while it sees an enemy.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ABotThatFightsDoesNotStandAbout(bool isAtTower)
    {
        using var match = new RulesMatch();
        var id = match.Add(0, new Vector3(8, 0, -8));
        match.Add(1, new Vector3(0, 0, -20));
        match.Add(1, new Vector3(0, 0, 20));
        var states = new BotStateFactory(CreateBot(match, new BotNavigation(MapNavigation.GetWorld(new TestArena().GetMapPrefab(1)))));
        var state = isAtTower
            ? states.CreateWaitPointCapturedState(match.Rows.CaptureTower.IdAt(0))
            : states.CreateRandomMovementOnPatrolPointState(new Haunt(), match.State);
        var (input, place, since) = (new InputHolder(), Vector3.Zero, 0);
        for (var tick = 0; tick < 600; tick++)
        {
            var hasFired = input.Frame.FireButtonPressed;
            state.FillInputForState(input, match.State, id);
            // It would stop dead for a moment between two walks.
            Assert.True(!hasFired || input.Frame.MoveDirection != default, $"halts in tick {tick}");
            match.Rows.Input[id]!.MoveDirection = input.Frame.MoveDirection;
            match.Tick();
            var position = match.Rows.CTransform[id]!.Position;
            if (Vector3.Distance(place, position) > 1) (place, since) = (position, tick);
            Assert.True(tick - since < GameState.Hz, $"since {since} at {place}");
        }
    }

    [Fact]
    public void ABotArrivesWhereItWantsToPassItsTime()
    {
        using var match = new RulesMatch();
        var id = match.Add(0, new Vector3(15, 0, -45));
        var bot = CreateBot(match, new BotNavigation(MapNavigation.GetWorld(new TestArena().GetMapPrefab(1))));
        var (way, input, ticks) = (new BotStateFactory(bot).CreateGoToPatrolPointState(), new InputHolder(), 0);
        for (; way.NextState == way && ticks < 600; ticks++)
        {
            way.FillInputForState(input, match.State, id);
            match.Rows.Input[id]!.MoveDirection = input.Frame.MoveDirection;
            match.Tick();
        }

        Assert.InRange(ticks, 40, 599);
    }

    [Fact]
    public void ABotChoosesACreatureThatItCanHave()
    {
        using var match = new RulesMatch();
        var affordable = 0u;
        var id = match.Join(0, dear =>
        {
            dear.AddDropTeamMemberTokens().MinSpawnPrice = 1_000_000;
            affordable = match.AddMember(dear.DropTeamMember!.AvatarId, 1);
        });
        var (mind, input) = (new BotDecisionMaker(CreateBot(match)), new InputHolder());

        var requests = new List<(int Tick, uint Member)>();
        for (match.State.Time = 101; match.State.Time <= 200; match.State.Time++)
        {
            input.Reset();
            mind.FillInputForState(input, match.State, id);
            if (input.SpawnRequest is { } request) requests.Add((match.State.Time, request.TharnItemId));
        }

        Assert.Equal([(120, affordable), (140, affordable), (160, affordable), (180, affordable), (200, affordable)], requests);
    }

    /// <summary>Whoever joined first is no better target than others, and a wall stops every shot.</summary>
    [Fact]
    public void ABotShootsAtTheNearestEnemyThatItSees()
    {
        using var match = new RulesMatch();
        var self = match.Add(0, new Vector3(15, 0, -45));
        var far = match.Add(1, new Vector3(45, 0, -45));
        var near = match.Add(1, new Vector3(30, 0, -45));
        match.Add(1, new Vector3(15, 0, -12));
        Assert.Equal(near, Find());
        match.MoveTo(near, new Vector3(17, 0, -12));
        Assert.Equal(far, Find());
        match.MoveTo(far, new Vector3(13, 0, -12));
        Assert.Equal(0u, Find());

        // Then it looks ahead, and at nothing else.
        var (sample, own) = (default(Sample), match.Rows.CTransform[self]!);
        Assert.False(new ShootToNearestEnemyComponent(CreateBot(match)).TryApplyDecisionToInput(ref sample, match.State, self));
        var look = Vector3.Normalize((sample.LookPoint - own.Position) with { Y = 0 });
        Assert.True(Vector3.Distance(Rotations.Forward(own.Rotation), look) < 0.01f, $"{look}");

        uint Find()
        {
            match.Tick();
            return ShootingHelper.FindNearestTarget(match.State, new TargetRegistry(match.World), self, 50);
        }
    }

    /// <summary>The first shots go wide, the aim closes in, and the hand slips every five seconds.</summary>
    [Fact]
    public void ABotAimsBetterTheLongerItLooks()
    {
        var strategy = new BotBehaviourStrategy
        {
            OrtoOffsetInitial = 10, OrtoOffsetDecreaseTime = 2, OrtoOffsetRandomizeIntervalMin = 5, OrtoOffsetRandomizeIntervalMax = 5,
            OrtoOffsetRandomizeMin = 3, OrtoOffsetRandomizeMax = 3,
        };
        var aim = new AccuracyController(new SeededRandom(1));
        aim.StartTargeting(100, strategy);
        foreach (var (tick, offset) in ((int, float)[])[(100, 10), (120, 5), (140, 0), (199, 0), (200, 3), (220, 1.5f), (240, 0)])
        {
            aim.UpdateInaccuracyTarget(tick, strategy);
            Assert.Equal(offset, aim.CurrentOffset.Length(), 0.001f);
        }
    }

    /// <summary>Answers how many ticks it took.</summary>
    private static int Walk(RulesMatch match, IBotNavigation navigation, Vector3 from, Vector3 to, Action<uint>? afterStart = null)
    {
        var id = match.Add(0, from);
        var walk = new MoveToPointComponent(CreateBot(match, navigation));
        walk.Begin(match.State, id, to);
        var ticks = 0;
        for (; !walk.MoveComplete && ticks < 400; ticks++)
        {
            var sample = default(Sample);
            walk.TryApplyDecisionToInput(ref sample, match.State, id);
            match.Rows.Input[id]!.MoveDirection = sample.MoveDirection;
            match.Tick();
            if (ticks == 0) afterStart?.Invoke(id);
        }

        return ticks;
    }

    private static StaticGeometry BuildFloorAnd(params ReadOnlySpan<(Vector3 Center, Vector3 Size)> boxes)
    {
        var map = new StaticGeometryBuilder();
        map.Add(ColliderShape.Box(new Vector3(0, -1, 0), Quaternion.Identity, new Vector3(50, 1, 50)), LayerIds.Geometry);
        foreach (var (center, size) in boxes) map.Add(ColliderShape.Box(center, Quaternion.Identity, size / 2), LayerIds.Geometry);
        return map.Build();
    }

    private static BotContext CreateBot(RulesMatch match, IBotNavigation? navigation = null) => new(
        match.World, new NoCatalogSettingProvider(new SeededRandom(1)), navigation ?? new OpenGround(), 1);

    private sealed class Haunt : IBotPatrolPoint
    {
        public int MinPatrolDuration => 1000;

        public int MaxPatrolDuration => 1000;

        public float PatrolRadius => 8;

        public Vector3 Position => new(12, 0, -8);
    }

    private sealed class OpenGround : IBotNavigation
    {
        private readonly NavigationWorld _ways = new();

        public bool FindPath(Vector3 from, Vector3 to, int areaMask, NavigationPath path)
        {
            _ways.CalculatePath(from, to, areaMask, path);
            path.Corners.Clear();
            path.Corners.AddRange([from, to]);
            return true;
        }

        public bool IsStraight(Vector3 from, Vector3 to, int areaMask) => true;

        public bool IsWay(Vector3 position, float distance, int areaMask) => true;
    }
}
