using Nexarch.Domain.Model.Bundles;
using Tharn.Content;
using Tharn.Meta;
using AbilityType = Tharn.Common.AbilityType;

namespace Tharn.Net;

/// <summary>Everybody plays the debug team of the content files.</summary>
public sealed class DebugDropTeam(TharnCatalog catalog, ITharnDb db) : IDropTeamBuilderStrategy
{
    private const int MaxTharns = 5;

    public void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId)
    {
        foreach (var entry in db.GetDebugDropTeam().Take(MaxTharns))
        {
            var blueprint = entry.IgnoreCatalogParameters ? null : catalog.Tharns.FirstOrDefault(tharn => tharn.TharnDbId == entry.TharnId);
            dropTeam.Add(new DropTeamTharn
            {
                Stats = new DropTeamTharnStats
                {
                    Size = TharnSize.M,
                    Level = 1,
                    Grade = 1,
                    Power = 100,
                    TharnDbId = entry.TharnId,
                    Bundle = blueprint?.InitialBalance.Attributes,
                },
                Abilities = Array.ConvertAll(entry.Abilities, type => ReadAbility(type, entry.IgnoreCatalogParameters)),
                WeaponDetails = ReadDetails(entry.WeaponDetails, catalog.WeaponDetails),
                ArmorDetails = ReadDetails(entry.ArmorDetails, catalog.ArmorDetails),
            });
        }
    }

    public ClientProfileInfo GatherClientProfileInfo(string clientProfileId) =>
        new(1, 0, catalog.Leagues.Groups.Groups.FirstOrDefault()?.Id.Value ?? "", 0);

    private DropTeamTharnAbility ReadAbility(AbilityType type, bool ignoreCatalog)
    {
        var dbId = db.GetAbilitiesSettings().FirstOrDefault(settings => settings.Type == type)?.Id ?? 0;
        var bundle = ignoreCatalog ? null : catalog.Abilities.FirstOrDefault(ability => ability.AbilityDbId == dbId)?[1].Attributes;
        return new DropTeamTharnAbility
        {
            State = AbilityMetaState.Active,
            AbilityDbId = dbId,
            Bundle = bundle,
            Rarity = Rarity.Common,
            Name = bundle?.GetString("Name", null),
        };
    }

    private static DropTeamTharnDetail[] ReadDetails<T>(DebugDetailSettings[] settings, DetailsCollection<T> details)
        where T : class, IDetailBlueprint =>
        Array.ConvertAll(settings, detail => new DropTeamTharnDetail(
            true,
            detail.DbId,
            detail.SlotId,
            detail.IgnoreCatalogParameters ? null : details.Collection.FirstOrDefault(found => found.DbId == detail.DbId)?.Attributes));
}
