using Tharn.Common.Projectiles;
using Tharn.Common.Projectiles.Systems;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>The one list of what happens in a tick, and in which order. A client's list is the same without the server's part.</summary>
public static class SystemFactory
{
    public static List<ExecutableSystem> CreateSystems(ITharnWorld world, bool server, MatchMode mode, ITimeMachine? timeMachine)
    {
        var effects = new EffectFactory(server);
        var summons = new SummonBuilder();
        var systems = new List<ExecutableSystem>
        {
            new PreExecuteCleanUpSystem(),
            new BlockInputSystem(),
            new DelayedHealTransferSystem(),
            new DelayedDamageTransferSystem(),
            new DelayEffectTimerSystem(effects),
            new EffectSystem(new EffectHandlerFactory(effects)),
            new EffectTimerSystem(),
            new WeaponStacksTimeOutSystem(),
            new ResetPhysicsSystem(world, false),
            new LoadMapSystem(world),
        };
        if (server) systems.Add(new SpawnSystemGroup(world, mode));
        systems.AddRange(
        [
            new ApplyInputSystem(),
            new CreateSummonBodySystem(world),
            new StockBodiesSystem(world),
            new CreatePhysicsBodySystem(world),
            new FinalizePhysicsSystem(world),
            new DamageZonesMovingSystem(world),
            new SetTransformToPhysicsSystem(world),
            new MovementByCharacterControllerSystem(world),
            new CapturePointContestSystem(world),
            new HideInBushesSystem(world),
            new CheatTeleportSystem(world),
            new HealingAreaSystem(world),
            new DamageFromZoneSystem(world),
            new TemporaryDamageZoneSystem(world, effects),
            new BigTharnDestroyObjectsSystem(world),
            new DestructibleObjectsSystem(world),
            new AbilitySystemGroup(timeMachine, effects, world, summons, server),
            new SawBladeActivationSystem(),
            new WeaponRotationSystem(world),
            new WeaponFireSystem(),
            new LaserFireSystem(),
            new WeaponChargeSystem(),
            new WeaponShotModsSystem(),
            new ProjectileSystemGroup(timeMachine, world, effects),
            new MineExplosionSystem(world),
        ]);
        if (server)
        {
            systems.AddRange(
            [
                new AbilityMetricsSystem(),
                new CapturePointStateSystem(),
                new CaptureProgressSystem(),
                new ScoreDominationSystem(),
                new CapturePointScoreSystem(),
                new DamageHealthResolutionSystemGroup(),
                new WeaponDamageStackSystem(),
                new WeaponEffectStackingSystem(effects),
                new HealingAreaTimerSystem(),
                new TowerMaxHealthSystem(),
                new TowerWeakSpotDeathSystem(),
                new TowerMetricsSystem(),
                new AssistSystem(),
                new KillSystem(),
                new KillScoreSystem(),
                new AvatarStatisticSystem(),
                new KillLogSystem(),

                // Again, after this tick's shots and kills.
                new HideInBushesSystem(world),
            ]);
            if (mode == MatchMode.Elimination)
                systems.Add(new ExecutableSystemGroup("EliminationSystemGroup") { new PlayerEliminationSystem() });
            if (mode == MatchMode.Conquest) systems.Add(new TokenSystemGroup());
            systems.Add(new AvatarDeathSystem());
            systems.Add(new SummonDeathSystem(summons));
        }

        systems.Add(new MarkCleanupSystem());
        if (!server) return systems;
        systems.AddRange(
        [
            new ElectricArcDamageSystem(world, effects),
            new AssistCleanUpSystem(),
            new MatchSystemGroup(mode),
            new DamageHistorySystem(),
            new HealingHistorySystem(),
            new PostExecuteCleanUpSystem(),
        ]);
        return systems;
    }
}
