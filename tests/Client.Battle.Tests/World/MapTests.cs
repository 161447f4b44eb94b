using System.Numerics;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Sim;

namespace Client.Battle.Tests;

public sealed class MapTests : IDisposable
{
    private const uint Owner = 10;

    private readonly BattleStage _stage = new(new TestArena { HasDamageZone = true });
    private readonly FxLog _fx = new();

    private GameState State => _stage.State;

    [Fact]
    public void MinesAreLaidOnceAndExplodeWhenTheyAreGoneWhoeverFollowsInTheirRow()
    {
        var updater = new ExplosiveMineUpdater(_fx, _fx);
        var mines = State.WorldState[Owner]!.AddMineList();
        (mines.Add().Position, mines.Add().Position) = (new Vector3(1, 0, 0), new Vector3(2, 0, 0));
        updater.PostUpdate(State);
        // The same tick is shown in several frames.
        updater.PostUpdate(State);
        Assert.Equal(["1 at 1", "1 at 2"], _fx.Take());

        // One explodes while another one is laid: the list keeps its length.
        State.Time++;
        mines.DeleteAt(0);
        mines.Add().Position = new Vector3(3, 0, 0);
        updater.PostUpdate(State);
        Assert.Equal(["1 at 3", "kill 1 at 1", "2 at 1"], _fx.Take());

        State.Time++;
        State.WorldState.MineList.Delete(Owner);
        updater.PostUpdate(State);
        Assert.Equal(["2 at 2", "2 at 3", "kill 1 at 2", "kill 1 at 3"], _fx.Take().Order());

        // None is left lying for the next match.
        State.Time++;
        State.WorldState[Owner]!.AddMineList().Add().Position = new Vector3(4, 0, 0);
        updater.PostUpdate(State);
        updater.Dispose();
        Assert.Equal(["1 at 4", "kill 1 at 4"], _fx.Take());
    }

    [Fact]
    public void BurningPatchesAreLitOnceEach()
    {
        using var updater = new TemporaryDamageZoneUpdater(_fx, _fx);
        var patches = State.WorldState[Owner]!.AddDamageZoneList();
        patches.Add().Position = new Vector3(5, 0, 0);
        for (var tick = 0; tick < 3; tick++)
        {
            State.Time++;
            updater.PostUpdate(State);
        }

        Assert.Equal(["3 at 5"], _fx.Take());

        patches.Add().Position = new Vector3(6, 0, 0);
        State.Time++;
        updater.PostUpdate(State);
        Assert.Equal(["3 at 6"], _fx.Take());

        // Both burn out, and a new one comes.
        patches.Clear();
        State.Time++;
        updater.PostUpdate(State);
        patches.Add().Position = new Vector3(7, 0, 0);
        State.Time++;
        updater.PostUpdate(State);
        Assert.Equal(["3 at 7"], _fx.Take());
    }

    [Theory]
    [InlineData(BattleStage.OwnTeam, "FriendShield")]
    [InlineData(BattleStage.OtherTeam, "EnemyShield")]
    public void ACalledShieldShowsItsSideAndBurstsAndThenServesTheNextOne(uint team, string shown)
    {
        var (rules, summon) = (State.RuleBook.CreateEntity(500), State.WorldState.CreateEntity(501));
        rules.AddSummonRules().SummonType = SummonType.Shield;
        rules.AddSummonShieldRules().Radius = 6;
        summon.AddSummon().RulesId = 500;
        summon.AddTeamRef(team);
        summon.AddHealth(100, 100);
        summon.AddCTransform(new Vector3(4, 0, 4), Quaternion.Identity);
        _stage.Start().Step(2);
        var shield = Assert.Single(Shields());
        Assert.Equal((shown, new Vector3(4, 0, 4), new Vector3(6)), (shield.Name, shield.Transform.Position, shield.Transform.LocalScale));

        State.WorldState.Summon.Delete(501);
        _stage.Step(8);
        Assert.Single(Shields());
        _stage.Step(60);
        Assert.Empty(Shields());

        State.WorldState[501]!.AddSummon().RulesId = 500;
        _stage.Step(2);
        Assert.Same(shield, Assert.Single(Shields()));
        Assert.Empty(_stage.Errors);

        SceneObject[] Shields() =>
        [
            .. _stage.Runtime.Scenes.All.Append(_stage.Runtime.Scenes.Persistent).Distinct()
                .SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInChildren<Ball>()).Select(ball => ball.SceneObject),
        ];
    }

    [Fact]
    public void ATowerExplodesEachWeakSpotOnceAndOnlyWhileItIsHeld()
    {
        var spot = new WeakSpotVisual { ExplosionRoot = new SceneObject("Spot").Transform };
        spot.Initialize(_fx, 4, null, new SceneObject("Tower").Transform);
        spot.Kill();
        Assert.Empty(_fx.Take());

        for (var life = 0; life < 2; life++)
        {
            spot.SetActive(true);
            spot.Kill();
            spot.Kill();
            Assert.Equal(["4 at 0"], _fx.Take());
            spot.Deactivate();
            Assert.Equal(["kill 4 at 0"], _fx.Take());
        }
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>Writes down what is spawned, by effect and place.</summary>
    private sealed class FxLog : IFxEngine, IMineFxProvider
    {
        private readonly List<string> _effects = [];
        private readonly List<string> _happenings = [];
        private readonly ExplosiveMine _mine = new() { Mine = 1, Explosion = 2 };

        public int SpawnEffect(int fx, Vector3 position, Vector3 rotation)
        {
            _effects.Add($"{fx} at {position.X}");
            _happenings.Add(_effects[^1]);
            return _effects.Count - 1;
        }

        public void KillEffect(int handle) => _happenings.Add("kill " + _effects[handle]);

        public ExplosiveMine GetMine(int tharnDbId) => _mine;

        public int GetDamageZoneFx(int tharnDbId) => 3;

        public string[] Take()
        {
            var taken = _happenings.ToArray();
            _happenings.Clear();
            return taken;
        }
    }
}
