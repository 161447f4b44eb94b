using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Tharnfall.Audit;

/// <summary>Finds where databases and catalog disagree, before a match meets the creature or the map.</summary>
internal static class RecordAudit
{
    private const string Catalog = "catalog.asset";
    private const string Creatures = "tharndb.asset";
    private const string Maps = "mapdb.asset";

    public static List<ContentProblem> Run(ContentLibrary library)
    {
        var (db, maps) = (library.Load<GameDb>("gamedb.asset"), library.Load<MapDb>(Maps).Maps);
        List<ContentProblem> problems =
        [
            .. Twice(Creatures, nameof(TharnSettings.Id), db.Tharns.Select(tharn => $"{tharn.Id}")),
            .. Twice(Maps, nameof(MapSettings.EcsId), maps.Select(map => $"{map.EcsId}")),
            .. Twice(Maps, nameof(MapSettings.MetaId), maps.Select(map => map.MetaId)),
            .. db.Tharns.SelectMany(Gaps),
            .. CatalogAudit.Run(library.Load<AuthoredCatalog>(Catalog)),
        ];
        return problems.Count > 0 ? problems : [.. Disagreements(db, new GameContent(library).Catalog)];
    }

    private static IEnumerable<ContentProblem> Twice(string file, string field, IEnumerable<string> ids) =>
        from id in ids.CountBy(id => id, StringComparer.OrdinalIgnoreCase)
        where id.Value > 1
        select new ContentProblem(file, 0, "", field, $"{id.Value} records have {id.Key}");

    /// <summary>A creature needs every part of its record.</summary>
    private static IEnumerable<ContentProblem> Gaps(TharnSettings tharn) =>
        from member in AuthoredType.Of(typeof(TharnSettings)).Members
        where member.Get(tharn) is null
        select new ContentProblem(Creatures, 0, tharn.Name, member.Name, "is not set");

    private static IEnumerable<ContentProblem> Disagreements(GameDb db, TharnCatalog catalog)
    {
        foreach (var tharn in db.Tharns.ExceptBy(catalog.Tharns.Select(blueprint => blueprint.TharnDbId), tharn => tharn.Id))
            yield return new ContentProblem(Creatures, 0, tharn.Name, "", $"no creature of the catalog has the \"tharn_db_id\" {tharn.Id}");

        foreach (var tharn in catalog.Tharns)
        {
            foreach (var lack in Lacks(db, tharn)) yield return new ContentProblem(Catalog, 0, tharn.Name, "", lack);
        }
    }

    private static IEnumerable<string> Lacks(GameDb db, TharnBlueprint tharn)
    {
        if (!db.Tharns.Exists(record => record.Id == tharn.TharnDbId)) yield return $"{Creatures} has no record {tharn.TharnDbId}";
        var abilityIds = db.AbilityDb.Abilities.Select(record => record.Id);
        foreach (var ability in tharn.Abilities.ExceptBy(abilityIds, ability => ability.AbilityDbId))
            yield return $"its ability \"{ability.Id}\" has no record {ability.AbilityDbId} in the database";
        foreach (var slot in tharn.WeaponSlots.Where(slot => slot.Details.Count == 0)) yield return NoDetail("weapon", slot.SlotNumber);
        foreach (var slot in tharn.ArmorSlots.Where(slot => slot.Details.Count == 0)) yield return NoDetail("armor", slot.SlotNumber);

        static string NoDetail(string kind, int slot) => $"no {kind}_detail for slot {slot} names it under \"tharn\"";
    }
}
