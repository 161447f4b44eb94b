/*
 * Converts a player's stored snapshot into the plain objects that a match works with. ReadDropTeam
 * and ReadProfile both wrap the snapshot with the catalog through Read and pick their part from
 * the result. Slots without content still yield an entry, so that the arrays of a creature line up
 * with its slots.
 */
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;
using Tharn.Meta;

namespace Tharn.Net;

/// <summary>Reads what players own with the catalog that their match is played by.</summary>
public sealed class TharnPlayerReader(TharnCatalog catalog) : IPlayerDataReader
{
    /// <summary>
    /// The list is built in full before it returns, so a creature that can't be converted throws
    /// here, where PlayerProfile catches it, and not later in the match.
    /// </summary>
    public IReadOnlyList<DropTeamTharn> ReadDropTeam(PlayerSnapshot snapshot) =>
        [.. Read(snapshot).DropTeam.FindAllInstalledTharn().Select(ToDropTeamTharn)];

    public ClientProfileInfo ReadProfile(PlayerSnapshot snapshot)
    {
        var profile = Read(snapshot).Profile;
        // A player without progression counts as level 1 with a maximum of 0.
        var (level, maxLevel) = profile.Progression.TryGetValue(out var progression)
            ? (progression.ActualLevel, progression.Progression.MaxLevel)
            : (1, 0);
        return new ClientProfileInfo(level, maxLevel, profile.League.Group.Id.Value, profile.League.Rating.Value);
    }

    /// <summary>
    /// Makes a new wrapper at each call and caches nothing.
    /// </summary>
    public TharnPlayerSnapshot Read(PlayerSnapshot snapshot) => new(snapshot, PlayerDataVersion.Initial, catalog);

    /// <summary>
    /// A creature without a bot behaviour gets an empty text instead of null.
    /// </summary>
    private static DropTeamTharn ToDropTeamTharn(Meta.Tharn tharn) => new()
    {
        ItemId = tharn.Id.Value,
        BotBehaviour = tharn.BotBehaviour.GetOrElse("")!,
        Stats = new DropTeamTharnStats
        {
            TharnDbId = tharn.TharnDbId,
            Bundle = tharn.Balance.Attributes,
            Level = tharn.Level,
            Power = tharn.FullPower.FullPower,
            Grade = tharn.Grade,
            Size = tharn.Size,
        },
        Abilities = [.. tharn.AbilitySlots.Select(slot => ToAbility(slot, tharn))],
        WeaponDetails = ReadDetails(tharn.WeaponSlots),
        ArmorDetails = ReadDetails(tharn.ArmorSlots),
    };

    private static DropTeamTharnAbility ToAbility(AbilitySlot slot, Meta.Tharn tharn)
    {
        // Has to come first: a slot that is coming soon is Unavailable even if it holds an
        // ability. After that, a slot without an ability is Locked.
        if (slot.Lock.IsComingSoon) return new DropTeamTharnAbility { State = AbilityMetaState.Unavailable };
        if (!slot.Ability.TryGetValue(out var ability)) return new DropTeamTharnAbility { State = AbilityMetaState.Locked };
        // The description is looked up by creature, so attributes, rarity and name are those for
        // this one, while the id belongs to the description.
        var entry = ability.Description[tharn];
        return new DropTeamTharnAbility
        {
            State = AbilityMetaState.Active,
            AbilityDbId = ability.Description.AbilityDbId,
            Bundle = entry.Attributes,
            Rarity = entry.Rarity,
            Name = entry.Name,
        };
    }

    /// <summary>
    /// An empty slot becomes a default element instead of being skipped: with only the second of
    /// two slots filled, the detail stays at index 1.
    /// </summary>
    private static DropTeamTharnDetail[] ReadDetails<T>(IReadOnlyList<DetailSlot<T>> slots)
        where T : IDetailBlueprint =>
        [
            .. slots.Select(slot => slot.TryGetDetail().TryGetValue(out var detail)
                ? new DropTeamTharnDetail(true, detail.Blueprint.DbId, slot.SlotNumber, detail.Blueprint.Attributes)
                : default),
        ];
}
