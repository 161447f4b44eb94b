using System.Numerics;
using System.Text;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Tharn.Sim.Rules;

namespace Match.Tests.Content;

/// <summary>What a creature's card promises, held against what the creature does.</summary>
public sealed class CardTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    private const float Distance = 20;
    private const int Seconds = 24;

    /// <summary>In ticks. By then all weapons have spun up, and all clouds are there.</summary>
    private const int WarmUp = 4 * GameState.Hz;

    /// <summary>A bolt that flies through hurts the longest creature most, a shell one with its middle near its skin.</summary>
    private static readonly string[] Victims = ["oldmountain", "fenwalker"];

    private readonly LevelGround _ground = new(content.Templates);

    /// <summary>Damage a second, for as long as the magazine lasts and everything hits.</summary>
    [Fact]
    public void ACreatureHurtsAsMuchAsItsCardSays()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var untrue =
            from tharn in content.Catalog.Tharns.DistinctBy(tharn => tharn.TharnDbId)
            let promised = tharn.InitialBalance.TharnStats.DPS
            let done = Victims.Max(victim => Shoot(content.CreateTharn(tharn.Name), content.CreateTharn(victim)))
            where MathF.Abs(promised - done) > done / 10
            select $"{tharn.Name}: {promised} on its card, {done:0} in a fight";
        Assert.Equal("", string.Join(Environment.NewLine, untrue));
        Assert.Empty(log.Errors);
    }

    /// <summary>Quests ask for light or for heavy creatures, and only its description tells a player which it is.</summary>
    [Fact]
    public void ACreatureSaysWhetherItIsLightOrHeavy()
    {
        var texts = Encoding.UTF8.GetString(FolderSource.FindAbove("content").Read("texts.csv")!).Split('\n');
        var silent =
            from tharn in content.Catalog.Tharns
            let size = tharn.InitialBalance.Size
            where size != TharnSize.M
            let text = texts.First(line => line.StartsWith($"creature.{tharn.BalancePrefix}.text,"))
            from word in size == TharnSize.S ? (string[])["light", "leicht"] : ["heav", "schwer"]
            where !text.Contains(word, StringComparison.OrdinalIgnoreCase)
            select $"{tharn.Name}: {word}";
        Assert.Equal("", string.Join(", ", silent));
    }

    private float Shoot(DropTeamTharn creature, DropTeamTharn victim)
    {
        var (time, settings) = (new SpeedUpTimeService(), content.Content.GamePlaySettings);
        using var game = new GameInstanceBuilder(
            new GameServices(time, _ground, new RuleBookFactory(settings), settings),
            new GameSetup("cards", TestArena.MapId, MatchMode.Elimination, Seed: 7)
            {
                DamageTypes = content.Catalog.DamageTypes,
                Teams = state => new DebugTeams(state),
                DropTeams = (_, _) => content.CreateDropTeamBuilder(new ContentFixture.Team(creature, victim)),
                BotSettings = _ => new BotSettingProvider(content.Catalog),
                Navigation = _ => new BotNavigation(MapNavigation.GetWorld(_ground.GetMapPrefab(TestArena.MapId))),
            }).Complete();
        var (state, world) = (game.CurrentGameState, game.CurrentGameState.WorldState);
        LocalClient[] players = [new(time, "shooter", game.Id, "device"), new(time, "target", game.Id, "device")];
        foreach (var player in players) game.ClientManager.Connect(player);
        while (state.RuleBook.DropTeamMember.Count < 4) game.Tick();
        ForgetFactions(state.RuleBook);
        for (var slot = 0; slot < players.Length; slot++)
        {
            var member = state.RuleBook.DropTeamMember.First(
                one => one.Row.AvatarId == players[slot].EntityId && one.Row.DropTeamSlotIndex == slot);
            players[slot].InputHolder.SpawnRequest = new SpawnRequest(member.Id, 0);
        }

        while (game.MatchState < MatchState.Combat || players.Any(player => world.CTransform[player.EntityId] is null)) game.Tick();

        // Away from all that stands in the arena.
        var (from, to) = (new Vector3(60, 0, 0), new Vector3(60, 0, Distance));
        var middle = _ground.GetTharnPrefab(victim.Stats.TharnDbId).GetComponent<TharnBody>()!.Center!.LocalPosition.Y;
        players[0].InputHolder.Frame = new Sample { LookPoint = to with { Y = middle }, FireButtonPressed = true };
        var done = 0f;
        for (var tick = -WarmUp; tick < Seconds * GameState.Hz; tick++)
        {
            Stand(players[0].EntityId, from, 0);
            Stand(players[1].EntityId, to, 180);
            players[0].InputHolder.SetTick(state.Time);
            foreach (var charge in world.WeaponCharge.Values)
                charge.CurrentChargeCount = state.RuleBook.DropTeamWeaponCharge[charge.RulesId]!.MaxChargeCount / 2;
            game.Tick();
            if (tick >= 0) done += world.OutgoingDamageHistory[players[0].EntityId]!.Items.ToArray().Sum(HitNow);
        }

        return done / Seconds;

        float HitNow(Tharn.Common.WorldState.Damage damage) => damage.Tick == state.Time ? damage.Amount : 0;

        void Stand(uint id, Vector3 place, float yaw)
        {
            (world.CTransform[id]!.Position, world.CTransform[id]!.Rotation) = (place, Rotations.Yaw(yaw));
            world.Health[id]!.CurrentHealth = world.Health[id]!.MaxHealth;
        }
    }

    /// <summary>Cards tell apart what these add.</summary>
    private static void ForgetFactions(Tharn.Common.RuleBook.TableSet rules)
    {
        rules.CriticalChanceRules.Clear();
        rules.DropTeamMark.Clear();
        rules.DropTeamRage.Clear();
        rules.DropTeamArmor.Clear();
        rules.DropTeamCarapace.Clear();
        rules.DropTeamForceProtection.Clear();
    }

    /// <summary>The game's creatures in the test arena.</summary>
    private sealed class LevelGround(ITharnPrefabProvider creatures) : ITharnPrefabProvider
    {
        private readonly TestArena _arena = new();

        public void InitResources()
        {
        }

        public void ReleaseResources()
        {
        }

        public SceneObject GetMapPrefab(int mapId) => _arena.GetMapPrefab(mapId);

        public SceneObject GetTharnPrefab(int tharnId) => creatures.GetTharnPrefab(tharnId);

        public SceneObject GetFramePrefab(int tharnDbId) => creatures.GetFramePrefab(tharnDbId);

        public SceneObject GetSummonPrefab(int summonType) => creatures.GetSummonPrefab(summonType);

        public Task<SceneObject> GetTharnPrefabAsync(int tharnId) => creatures.GetTharnPrefabAsync(tharnId);

        public Task<SceneObject> GetFramePrefabAsync(int tharnDbId) => creatures.GetFramePrefabAsync(tharnDbId);

        public Task<SceneObject> GetSummonPrefabAsync(int summonType) => creatures.GetSummonPrefabAsync(summonType);
    }
}
