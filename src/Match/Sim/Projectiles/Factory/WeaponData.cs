using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>All that a builder may want to know of the weapon that fires.</summary>
public readonly struct WeaponData
{
    public required bool IsServer { get; init; }

    /// <summary>On a client: the local player's avatar; 0 on the server.</summary>
    public required uint PredictedClientId { get; init; }

    /// <summary>The avatar that fires.</summary>
    public required uint OwnerId { get; init; }

    /// <summary>The weapon's entity in the world state.</summary>
    public required uint WeaponId { get; init; }

    /// <summary>The weapon's entity in the rule book: the key of all its rules.</summary>
    public required uint DropTeamWeaponId { get; init; }

    public required Weapon Weapon { get; init; }

    public required WeaponTransform WeaponTransform { get; init; }

    /// <summary>Null for weapons that don't fire single shots.</summary>
    public required WeaponShotMods? Mods { get; init; }

    public required DropTeamWeapon WeaponRules { get; init; }

    /// <summary>Null for weapons that fire no ordinary projectile.</summary>
    public required DropTeamProjectile? ProjectileRules { get; init; }
}
