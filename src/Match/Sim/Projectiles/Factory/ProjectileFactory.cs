using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>Turns a weapon that fires into projectiles, on the server and in a client's prediction alike.</summary>
public interface IProjectileFactory
{
    /// <summary>Switches a beam on.</summary>
    void SpawnLaser(GameState gs, uint weaponId, Weapon weapon, WorldState.Laser laser, bool isServer, uint predictedId);

    /// <summary>Puts a blade in front of its weapon.</summary>
    void SpawnSaws(GameState gs, uint weaponId, Weapon weapon, WeaponSawBlade blade, bool isServer, uint predictedId);

    /// <summary>Fires one shot, which can be many projectiles.</summary>
    void SpawnProjectiles(GameState gs, uint weaponId, Weapon weapon, WeaponShot weaponShot, bool isServer, uint predictedId);
}

/// <inheritdoc/>
public sealed class ProjectileFactory : IProjectileFactory
{
    /// <summary>The most that one shot can be, whatever its rules, bonuses and debts add up to.</summary>
    public const int MaxProjectilesPerShot = 30;

    /// <summary>Spreads the seeds of weapons that fire in step.</summary>
    private const int SeedPerWeapon = 77377;

    private readonly Dictionary<uint, ulong> _prefabs = new(64);
    private readonly Ecs.Entity[] _entityBuffer = new Ecs.Entity[MaxProjectilesPerShot];
    private readonly Projectile[] _projectileBuffer = new Projectile[MaxProjectilesPerShot];

    public void SpawnLaser(GameState gs, uint weaponId, Weapon weapon, WorldState.Laser laser, bool isServer, uint predictedId)
    {
        var data = CollectWeaponData(gs, weaponId, weapon, isServer, predictedId);
        gs.Random!.Shots.Seed(laser.ActivationTick + SeedOf(weaponId));
        CreateProjectiles(gs, data, 1);
    }

    public void SpawnSaws(GameState gs, uint weaponId, Weapon weapon, WeaponSawBlade blade, bool isServer, uint predictedId)
    {
        var data = CollectWeaponData(gs, weaponId, weapon, isServer, predictedId);
        gs.Random!.Shots.Seed(Hash(data.WeaponTransform.Direction) + SeedOf(weaponId) + Hash(data.WeaponTransform.Point));
        CreateProjectiles(gs, data, 1);
        blade.SawProjectileId = _entityBuffer[0].Id;
    }

    public void SpawnProjectiles(GameState gs, uint weaponId, Weapon weapon, WeaponShot weaponShot, bool isServer, uint predictedId)
    {
        var data = CollectWeaponData(gs, weaponId, weapon, isServer, predictedId);
        var count = ResolveBulletCount(gs, weaponId, weapon, weaponShot);
        gs.Random!.Shots.Seed(weaponShot.ShotsFired + SeedOf(weaponId));
        CreateProjectiles(gs, data, count);
    }

    /// <summary>
    /// Lets the weapon pay for a shot and returns how many projectiles that is: what the rules say, what the weapon owes from its rate of
    /// fire, and the bonus, all within its charges.
    /// </summary>
    public static int ResolveBulletCount(GameState gs, uint weaponId, Weapon weapon, WeaponShot shot)
    {
        var count = gs.RuleBook.DropTeamProjectile[weapon.StatsId]!.ProjectilesPerShot;
        if (shot.ProjectileDebt > 1)
        {
            var owed = Numbers.ToInt32(shot.ProjectileDebt);
            count += owed;
            shot.ProjectileDebt -= owed;
        }

        count = Math.Clamp(count + gs.WorldState.WeaponShotMods[weaponId]!.BonusProjectilesPerShot, 0, MaxProjectilesPerShot);

        // An empty weapon that fires all the same is not limited by its charges.
        if (gs.WorldState.WeaponCharge[weapon.ChargeId] is { CurrentChargeCount: > 0 } charge)
        {
            count = Math.Min(count, charge.CurrentChargeCount);
            charge.CurrentChargeCount -= count;
        }

        return count;
    }

    private static WeaponData CollectWeaponData(GameState gs, uint weaponId, Weapon weapon, bool isServer, uint predictedId) => new()
    {
        IsServer = isServer,
        PredictedClientId = predictedId,
        OwnerId = weapon.OwnerId,
        WeaponId = weaponId,
        DropTeamWeaponId = weapon.StatsId,
        Weapon = weapon,
        WeaponTransform = gs.WorldState.WeaponTransform[weaponId]!,
        Mods = gs.WorldState.WeaponShotMods[weaponId],
        WeaponRules = gs.RuleBook.DropTeamWeapon[weapon.StatsId]!,
        ProjectileRules = gs.RuleBook.DropTeamProjectile[weapon.StatsId],
    };

    private void CreateProjectiles(GameState gs, in WeaponData data, int count)
    {
        if (!_prefabs.TryGetValue(data.DropTeamWeaponId, out var builders))
        {
            builders = CreatePrefab(gs, data);
            _prefabs.Add(data.DropTeamWeaponId, builders);
        }

        var world = gs.Projectiles!;
        Array.Clear(_projectileBuffer, 0, count);
        for (var i = 0; i < count; i++) _entityBuffer[i] = world.CreateEntity();
        try
        {
            for (; builders != 0; builders &= builders - 1)
            {
                ProjectileBuilders.All[BitOperations.TrailingZeroCount(builders)].BuildProjectiles(
                    gs, data, count, _entityBuffer, _projectileBuffer);
            }
        }
        catch
        {
            // Half a projectile would stay in the world for ever.
            for (var i = 0; i < count; i++) world.DestroyEntity(_entityBuffer[i]);
            throw;
        }

        var projectiles = world.GetTable<Projectile>();
        for (var i = 0; i < count; i++) projectiles.AddComponent(_entityBuffer[i], _projectileBuffer[i]);
        gs.AnalyticsMetrics.InsertPlayerMetrics(data.OwnerId).ProjectilesFired += count;
    }

    /// <summary>What the weapon's projectiles are made of: one bit for each builder. Its rules don't change during a match.</summary>
    private static ulong CreatePrefab(GameState gs, in WeaponData data)
    {
        var builders = 0ul;
        for (var index = 0; index < ProjectileBuilders.All.Length; index++)
        {
            if (ProjectileBuilders.All[index].IsApplicable(gs, data)) builders |= 1ul << index;
        }

        return builders;
    }

    private static int SeedOf(uint weaponId) => (int)weaponId * SeedPerWeapon;

    private static int Hash(Vector3 value) => Hash(value.X) ^ (Hash(value.Y) << 2) ^ (Hash(value.Z) >> 2);

    /// <summary>The bits of the number; equal for both zeros and for all that is no number.</summary>
    private static int Hash(float value) => value switch
    {
        0 => 0,
        float.NaN => 0x7F800000,
        _ => BitConverter.SingleToInt32Bits(value),
    };
}
