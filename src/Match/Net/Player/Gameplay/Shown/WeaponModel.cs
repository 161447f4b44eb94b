using Tharn.Common.WorldState;

namespace Tharn.Net.Gameplay;

/// <summary>One weapon of a player's creature.</summary>
public struct WeaponModel
{
    public uint WeaponId;

    /// <summary>Whose weapon settings hold.</summary>
    public uint DropTeamId;
    public float LeverAngleY;
    public float GunAngleX;
    public bool CanShoot;

    public void OnPreSpawn(uint weaponId, Weapon weapon)
    {
        WeaponId = weaponId;
        DropTeamId = weapon.StatsId;
        CanShoot = false;
    }

    public void OnUpdate(WeaponTransform transform)
    {
        LeverAngleY = transform.LeverAngleY;
        GunAngleX = transform.GunAngleX;
        CanShoot = transform.CanShoot;
    }
}

/// <summary>One ability of a player's creature.</summary>
public struct AbilityModel
{
    public uint AbilityId;
    public uint RulesId;
    public AbilityStage Stage;

    public void OnPostSpawn(uint abilityId, Ability ability)
    {
        AbilityId = abilityId;
        RulesId = ability.RulesId;
        Stage = ability.Stage;
    }

    public void OnUpdate(Ability ability) => Stage = ability.Stage;
}
