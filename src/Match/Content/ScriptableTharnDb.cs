/*
 * Answers lookups of creature content from dictionaries that are built once, at construction, over
 * the lists of a GameDb. Single lookups go through Find, which logs a miss and returns null;
 * lookups of a creature's parts go through FindEntry, which puts an empty record in place of a
 * missing creature. Methods that return whole collections read the GameDb's lists directly, so a
 * record added after construction shows up there but not in the lookups.
 */
using Tharn.Common.Logger;

namespace Tharn.Content;

/// <summary>
/// The creature content of one <see cref="GameDb"/>. Two records with one id are a mistake that no database is built over.
/// </summary>
public sealed class ScriptableTharnDb(GameDb db, IGemsDb gemsDb) : ITharnDb
{
    /// <summary>
    /// ToDictionary throws an ArgumentException on a repeated key, so a duplicate id in any of
    /// these lists stops the constructor.
    /// </summary>
    private readonly Dictionary<int, PerkSettings> _perkMap = db.Perk_Db.Perks.ToDictionary(perk => perk.Id);
    private readonly Dictionary<int, TharnSettings> _tharnDictionary = db.Tharns.ToDictionary(tharn => tharn.Id);
    private readonly Dictionary<int, Weapon.TharnWeaponSettings> _frameDictionary = db.Weapon_Db.Weapons.ToDictionary(weapon => weapon.Id);
    private readonly Dictionary<int, ArmorSettings> _armorDictionary = db.Armor_Db.Armors.ToDictionary(armor => armor.Id);
    /// <summary>
    /// Uses the default string comparison, so "Gold" and "gold" would be two leagues.
    /// </summary>
    private readonly Dictionary<string, LeagueSettings> _leagueDictionary = db.League_Db.Leagues.ToDictionary(league => league.MetaId);
    private readonly Dictionary<int, TharnAbilitySettings> _abilityDictionary = db.Ability_Db.Abilities.ToDictionary(ability => ability.Id);
    private readonly Dictionary<SummonType, SummonSettings> _summonDictionary = db.Summons.ToDictionary(summon => summon.Type);
    /// <summary>
    /// Details are keyed by DbId, whereas weapons and armours use Id.
    /// </summary>
    private readonly Dictionary<int, ArmorDetailSettings> _armorDetailDictionary =
        db.ArmorDetailDb.ArmorDetails.ToDictionary(detail => detail.DbId);

    private readonly Dictionary<int, TharnWeaponDetailSettings> _weaponDetailDictionary =
        db.WeaponDetailDb.WeaponDetails.ToDictionary(detail => detail.DbId);

    /// <summary>
    /// Camera settings are worked out once for each creature's height, with 1 as the height where
    /// there are no UI settings. Creatures without a camera get no entry, so GetCamera throws a
    /// KeyNotFoundException for them.
    /// </summary>
    private readonly Dictionary<int, TharnCameraSettings> _cameras = db.Tharns.Where(tharn => tharn.Camera is not null)
        .ToDictionary(tharn => tharn.Id, tharn => tharn.Camera!.Settings.For(tharn.UiSettings?.Height ?? 1));

    public int EntryCount => db.Tharns.Count;

    public IGemsDb GemsDb => gemsDb;

    /// <summary>
    /// Takes 0 to EntryCount - 1; anything else throws an ArgumentOutOfRangeException.
    /// </summary>
    public int GetTharnIdByIndex(int entryIndex) => db.Tharns[entryIndex].Id;

    /// <summary>
    /// An unknown id logs an error and then reads the empty record, so the caller gets that
    /// record's initial value and no exception. The other getters that read a part straight from
    /// FindEntry begin the same way.
    /// </summary>
    public TharnLogicSettings? GetLogic(int tharnId) => FindEntry(tharnId).Logic;

    public TharnRenderSettings? GetRender(int tharnId) => FindEntry(tharnId).Render;

    public TharnUiSettings? GetUi(int tharnId) => FindEntry(tharnId).UiSettings;

    public ArmorSettings? GetArmorSettings(int armorId) => Find(_armorDictionary, armorId, "Can't find armor with id {0}");

    public ArmorDetailSettings? GetArmorDetailSettings(int dbId) =>
        Find(_armorDetailDictionary, dbId, "Can't find armor detail with id {0}");

    public IReadOnlyList<ArmorDetailSettings> GetAllArmorDetailSettings() => db.ArmorDetailDb.ArmorDetails;

    /// <summary>
    /// A null id throws in the dictionary lookup instead of counting as a miss.
    /// </summary>
    public LeagueSettings? GetLeagueSettings(string leagueId) => Find(_leagueDictionary, leagueId, "Can't find league '{0}' in LeagueDb.");

    /// <summary>
    /// Holds exactly one element, which is null where the creature has no render settings.
    /// </summary>
    public IReadOnlyList<TharnRenderSettings?> GetAllRender(int tharnId) => [GetRender(tharnId)];

    public Weapon.TharnWeaponSettings? GetWeaponSettingsById(int frameId) =>
        Find(_frameDictionary, frameId, "Can't find weapon with id {0}");

    /// <summary>
    /// Tells two cases apart: a creature without a weapon gives null, while an unknown creature is
    /// logged and then throws. It therefore uses Find directly, as the empty record of FindEntry
    /// would hide the difference.
    /// </summary>
    public TharnWeaponSettings? GetWeaponSettings(int tharnId) =>
        Find(_tharnDictionary, tharnId, "Frame didn't set tharnId({0})") is { } tharn
            ? tharn.TharnWeaponSettings
            : throw new KeyNotFoundException($"There is no creature {tharnId}.");

    public TharnWeaponDetailSettings? GetWeaponDetailSettings(int dbId) =>
        Find(_weaponDetailDictionary, dbId, "Can't find weapon detail with id {0}");

    public IReadOnlyList<TharnWeaponDetailSettings> GetAllWeaponDetailSettings() => db.WeaponDetailDb.WeaponDetails;

    /// <summary>In metres, as the creature's height has it.</summary>
    public TharnCameraSettings GetCamera(int tharnId) => _cameras[FindEntry(tharnId).Id];

    /// <summary>
    /// Targeting is required content: where it is null, this throws instead of returning null.
    /// </summary>
    public TharnTargetingSettings GetTargeting(int tharnId) => FindEntry(tharnId).Targeting!.Settings;

    public WeaponFxSettings? GetWeaponFx(int tharnId)
    {
        // The error below is only for a creature that exists without a weapon, as an unknown id
        // has already thrown in GetWeaponSettings. A weapon without effects returns null with no
        // log line.
        if (GetWeaponSettings(tharnId) is { } weapon) return weapon.FxSettings;
        Log.Error($"Can't find weapon. TharnId:{tharnId}");
        return null;
    }

    public AbilityFxSettings? GetAbilityFx(int tharnId) => FindEntry(tharnId).AbilityFx;

    public EffectFxSettings? GetEffectFx(int tharnId) => FindEntry(tharnId).EffectFx;

    public FactionFxSettings? GetFactionFx(int tharnId) => FindEntry(tharnId).FactionFx;

    public PerkSettings? GetPerk(int perkDbId) => Find(_perkMap, perkDbId, "Can't find perk {0}");

    /// <summary>
    /// Copies into a new array, so a caller may sort or change it; the other collection getters
    /// hand out the lists of the GameDb themselves.
    /// </summary>
    public PerkSettings[] GetAllPerks() => [.. db.Perk_Db.Perks];

    public TharnAbilitySettings? GetAbilitySettings(int dbId) =>
        Find(_abilityDictionary, dbId, "Ability with db id {0} was not found in TharnDb.");

    public IReadOnlyList<TharnAbilitySettings> GetAbilitiesSettings() => db.Ability_Db.Abilities;

    public SummonSettings? GetSummonSettings(SummonType type) => Find(_summonDictionary, type, "'{0}' summon is missing from TharnDb!");

    public IReadOnlyList<SummonSettings> GetSummonsSettings() => db.Summons;

    public IReadOnlyList<DebugDropTeamSettings> GetDebugDropTeam() => db.DebugDropTeam;

    public FactionSettings? GetFaction(int tharnId) => FindEntry(tharnId).Faction;

    /// <summary>An empty record where the creature isn't there.</summary>
    private TharnSettings FindEntry(int tharnId) =>
        Find(_tharnDictionary, tharnId, "Failed to find Tharn with Id {0}") ?? new TharnSettings { Id = -1 };

    /// <summary>
    /// The message is a format string whose {0} becomes the key: GetPerk(7) without such a perk
    /// logs "Can't find perk 7" and returns null.
    /// </summary>
    private static TRecord? Find<TKey, TRecord>(Dictionary<TKey, TRecord> records, TKey key, string message)
        where TKey : notnull
        where TRecord : class
    {
        if (records.TryGetValue(key, out var found)) return found;
        Log.Error(string.Format(message, key));
        return null;
    }
}
