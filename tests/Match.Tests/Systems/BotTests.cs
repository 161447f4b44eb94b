using System.Numerics;
using Engine;
using Engine.Navigation;
using Match.Testing;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Tests.Systems;

public sealed class BotTests
{
    [Fact]
    public void AStuckBotBacksOffAndTriesAgain()
    {
        using var match = new RulesMatch();
        var id = match.Add(0, new Vector3(0, 0, -40));
        var walk = new MoveToPointComponent(CreateBot(match));
        walk.Begin(match.State, id, new Vector3(30, 0, -40));

        // The creature never moves: ticks in a row forwards, or about backwards.
        var stretches = new List<(int X, int Ticks)>();
        for (match.State.Time = 100; match.State.Time < 300; match.State.Time++)
        {
            var sample = default(Sample);
            walk.TryApplyDecisionToInput(ref sample, match.State, id);
            var way = MathF.Sign(sample.MoveDirection.X);
            if (stretches.Count > 0 && stretches[^1].X == way) stretches[^1] = (way, stretches[^1].Ticks + 1);
            else stretches.Add((way, 1));
        }

        Assert.Equal([(1, 42), (-1, 39), (1, 42), (-1, 39), (1, 38)], stretches);

        match.MoveTo(id, new Vector3(28, 0, -40));
        for (; !walk.MoveComplete && match.State.Time < 400; match.State.Time++)
        {
            var sample = default(Sample);
            walk.TryApplyDecisionToInput(ref sample, match.State, id);
        }

        Assert.True(walk.MoveComplete);
    }

    /// <summary>It planned a straight way, but a wide bow has brought it behind a block.</summary>
    [Fact]
    public void ABotBesideItsWayFindsANewOne()
    {
        using var match = new RulesMatch();
        var id = match.Add(0, new Vector3(45, 0, -45));
        var walk = new MoveToPointComponent(CreateBot(match, new BotNavigation(MapNavigation.GetWorld(new TestArena().GetMapPrefab(1)))));
        walk.Begin(match.State, id, new Vector3(15, 0, -10));
        var ticks = 0;
        for (; !walk.MoveComplete && ticks < 400; ticks++)
        {
            var sample = default(Sample);
            walk.TryApplyDecisionToInput(ref sample, match.State, id);
            match.Rows.Input[id]!.MoveDirection = sample.MoveDirection;
            match.Tick();
            if (ticks == 0) match.MoveTo(id, new Vector3(15, 0, -45));
        }

        Assert.InRange(ticks, 30, 110);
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

    private static BotContext CreateBot(RulesMatch match, IBotNavigation? navigation = null) => new(
        new TargetRegistry(match.World), new PatrolPointProvider(match.World), new NoCatalogSettingProvider(new SeededRandom(1)),
        navigation ?? new OpenGround(), 1);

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
    }
}
