namespace Tharn.Content;

/// <summary>
/// Looks creature content up by the ids that match and catalog use. What isn't there costs an error line and is null; a creature's
/// camera, targeting and weapon must be there.
/// </summary>
public interface ITharnDb
{
    int EntryCount { get; }

    IGemsDb GemsDb { get; }

    int GetTharnIdByIndex(int entryIndex);

    TharnLogicSettings? GetLogic(int tharnId);

    TharnRenderSettings? GetRender(int tharnId);

    TharnUiSettings? GetUi(int tharnId);

    ArmorSettings? GetArmorSettings(int armorId);

    ArmorDetailSettings? GetArmorDetailSettings(int dbId);

    IReadOnlyList<ArmorDetailSettings> GetAllArmorDetailSettings();

    /// <summary>By the league's id in the catalog.</summary>
    LeagueSettings? GetLeagueSettings(string leagueId);

    IReadOnlyList<TharnRenderSettings?> GetAllRender(int tharnId);

    Weapon.TharnWeaponSettings? GetWeaponSettingsById(int frameId);

    TharnWeaponSettings? GetWeaponSettings(int tharnId);

    TharnWeaponDetailSettings? GetWeaponDetailSettings(int dbId);

    IReadOnlyList<TharnWeaponDetailSettings> GetAllWeaponDetailSettings();

    TharnCameraSettings GetCamera(int tharnId);

    TharnTargetingSettings GetTargeting(int tharnId);

    WeaponFxSettings? GetWeaponFx(int tharnId);

    AbilityFxSettings? GetAbilityFx(int tharnId);

    EffectFxSettings? GetEffectFx(int tharnId);

    FactionFxSettings? GetFactionFx(int tharnId);

    PerkSettings? GetPerk(int perkDbId);

    PerkSettings[] GetAllPerks();

    TharnAbilitySettings? GetAbilitySettings(int dbId);

    IReadOnlyList<TharnAbilitySettings> GetAbilitiesSettings();

    SummonSettings? GetSummonSettings(SummonType type);

    IReadOnlyList<SummonSettings> GetSummonsSettings();

    IReadOnlyList<DebugDropTeamSettings> GetDebugDropTeam();

    FactionSettings? GetFaction(int tharnId);
}
