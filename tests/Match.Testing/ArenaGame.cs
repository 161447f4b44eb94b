using Engine;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;

namespace Match.Testing;

/// <summary>A whole match of bots in the test arena, with creatures written into the rule book by hand.</summary>
public static class ArenaGame
{
    public static GameInstance Create(
        MatchMode mode, int seed, int players = 10, Action<Tharn.Common.RuleBook.Entity>? weapon = null, ITime? time = null,
        Func<GameState, IMetaTeams>? teams = null, GameReporting? reporting = null)
    {
        var game = Begin(mode, seed, weapon, time, teams: teams, reporting: reporting).Complete();
        for (var i = 0; i < players; i++) game.ClientManager.ConnectBot("bot:" + i, "Bot " + i);
        return game;
    }

    public static GameInstanceBuilder Begin(
        MatchMode mode, int seed, Action<Tharn.Common.RuleBook.Entity>? weapon = null, ITime? time = null, string id = "arena",
        bool isDebug = true,
        int bots = 0, Func<GameState, IMetaTeams>? teams = null, GameReporting? reporting = null)
    {
        time ??= new SpeedUpTimeService();
        var arena = new TestArena();
        var services = new GameServices(time, arena, new RuleBookFactory(new GamePlaySettings()), new GamePlaySettings());
        return new GameInstanceBuilder(services, new GameSetup(id, TestArena.MapId, mode, seed)
        {
            IsDebug = isDebug,
            DamageTypes = new DamageTypeCollection(
                new DamageTypeSettings { Id = "bullet_dmg", IsWeaponDamage = true, ShowIncomingDamageDirection = true }),
            Teams = teams ?? (state => new DebugTeams(state, bots: bots)),
            Reporting = reporting,
            DropTeams = (_, _) => new HandWrittenDropTeam(weapon ?? GiveMachineGun),
            BotSettings = _ => new NoCatalogSettingProvider(new SeededRandom(seed)),
            Navigation = _ => new BotNavigation(MapNavigation.GetWorld(arena.GetMapPrefab(TestArena.MapId))),
        });
    }

    private static void GiveMachineGun(Tharn.Common.RuleBook.Entity member)
    {
        var weapon = member.AddDropTeamWeapon();
        weapon.WeaponType = WeaponType.Bullet;
        weapon.Range = 100;
        weapon.NozzleOffset = 1;
        weapon.WeaponCount = 1;
        var projectile = member.AddDropTeamProjectile();
        projectile.CooldownTicks = 10;
        projectile.ProjectileSpeed = 10;
        projectile.ProjectileLifeDuration = 10;
        projectile.ProjectilesPerShot = 5;
        member.AddDropTeamProjectileDirectDamage().Damage = 100;
    }

    private sealed class HandWrittenDropTeam(Action<Tharn.Common.RuleBook.Entity> weapon) : IDropTeamBuilder
    {
        public void FillWorldState(Tharn.Common.WorldState.TableSet worldState, string clientId, uint avatarId)
        {
        }

        public void FillDropTeam(Tharn.Common.RuleBook.TableSet ruleBook, string clientId, uint avatarId, bool isBotOwner)
        {
            var entity = ruleBook.CreateEntity();
            var member = entity.AddDropTeamMember();
            member.AvatarId = avatarId;
            member.TharnDbId = 1;
            member.Size = TharnSize.M;
            member.MaxHealth = 10000;
            member.MovementPerTick = 0.5f;
            member.RotationPerTick = 10;
            member.SpawnBlockInputDuration = 100;
            member.TharnBalancePrefix = "test";
            entity.AddDropTeamMemberLives().InitialLiveCount = 2;
            entity.AddDropTeamMemberTokens();
            entity.AddDropTeamSpawnPriceTimers().Add();
            var abilities = entity.AddDropTeamAbilityDescriptions();
            for (var i = 0; i < 3; i++) abilities.Add().MetaState = AbilityMetaState.Unavailable;
            entity.AddDropTeamWeakSpots();
            weapon(entity);
        }
    }
}
