using Engine;
using Tharn.Meta;

namespace Tharn.Net;

/// <summary>Everybody gets five different creatures of the shop by chance, each with abilities and details by chance.</summary>
/// <param name="isWanted">Narrows the choice down; null takes any.</param>
public sealed class RandomDropTeam(TharnCatalog catalog, SeededRandom random, Func<TharnBlueprint, bool>? isWanted = null)
    : IDropTeamBuilderStrategy
{
    private const int Tharns = 5;
    private const int Abilities = 3;
    private const int Details = 3;

    private readonly List<TharnBlueprint> _firstLevelTharns =
    [
        .. catalog.Tharns.Where(tharn => tharn.IsAvailableInShop(_ => default) && isWanted?.Invoke(tharn) != false)
            .DistinctBy(tharn => tharn.BalancePrefix),
    ];

    public void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId)
    {
        // Nobody comes twice while there are others to take.
        var left = new List<TharnBlueprint>();
        for (var i = 0; i < Tharns; i++)
        {
            if (left.Count == 0) left.AddRange(_firstLevelTharns);
            var tharn = Pick(left);
            left.Remove(tharn);
            dropTeam.Add(Create(tharn));
        }
    }

    public ClientProfileInfo GatherClientProfileInfo(string clientProfileId) =>
        new(1, 0, catalog.Leagues.Groups.Groups.Count > 0 ? Pick(catalog.Leagues.Groups.Groups).Id.Value : "", 0);

    private DropTeamTharn Create(TharnBlueprint blueprint)
    {
        var balance = blueprint.InitialBalance;
        return new DropTeamTharn
        {
            Stats = new DropTeamTharnStats
            {
                TharnDbId = blueprint.TharnDbId,
                Grade = balance.Grade,
                Power = balance.Power,
                Level = balance.Level,
                Size = balance.Size,
                Bundle = balance.Attributes,
            },

            // The first ability is the creature's own and always comes along.
            Abilities =
            [
                .. blueprint.Abilities
                    .Select((ability, index) => (Ability: ability, Order: index == 0 ? -1 : random.Range(0, 100)))
                    .OrderBy(pair => pair.Order)
                    .Take(Abilities)
                    .Select(pair => ReadAbility(pair.Ability, balance.Level)),
            ],
            WeaponDetails = ReadRandomDetails(blueprint.WeaponSlots),
            ArmorDetails = ReadRandomDetails(blueprint.ArmorSlots),
        };
    }

    private static DropTeamTharnAbility ReadAbility(AbilityDescription ability, int level)
    {
        var entry = ability[level];
        return new DropTeamTharnAbility
        {
            State = AbilityMetaState.Active,
            AbilityDbId = ability.AbilityDbId,
            Bundle = entry.Attributes,
            Rarity = entry.Rarity,
            Name = entry.Name,
        };
    }

    private DropTeamTharnDetail[] ReadRandomDetails<T>(IReadOnlyList<DetailSlotBlueprint<T>> slots)
        where T : IDetailBlueprint
    {
        var details = new DropTeamTharnDetail[Details];
        for (var i = 0; i < Details; i++)
        {
            var detail = Pick(slots[i].Details);
            details[i] = new DropTeamTharnDetail(true, detail.DbId, detail.Slot, detail.Attributes);
        }

        return details;
    }

    private T Pick<T>(IReadOnlyCollection<T> from) => from.ElementAt(random.Range(0, from.Count));
}
