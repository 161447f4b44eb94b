/*
 * Extends a catalog with copies of its first season, placed one after the other in time. Repeat
 * measures the season, has Follow make the later ones and returns a catalog of all authored parts
 * plus one part with the new seasons.
 */
using Tharn.Content;

namespace Tharn.Meta.Bench;

/// <summary>Lets the season begin again whenever it has ended.</summary>
internal static class Seasons
{
    private const int Count = 3;

    private static readonly Tag Tag = "battlepass_season";

    public static ICatalog Repeat(CompiledCatalog authored, out DateTime firstDay)
    {
        var catalog = authored.ToCatalog();
        var season = catalog.FindItemBlueprints(Tag).First();
        var start = ValidationUtils.ShouldHasDateTimeAttr(season, "start_at").Value;
        var length = ValidationUtils.ShouldHasDateTimeAttr(season, "end_at").Value - start;
        // 18 hours after the season starts, in UTC.
        firstDay = start.UtcDateTime.AddHours(18);
        // With Count at 3 the numbers are 1 and 2: the copies start one and two lengths after the
        // first season, each at the moment the one before it ends.
        var more = Enumerable.Range(1, Count - 1).Select(number => Follow(season, number, start + (number * length), length))
            .ToDictionary(one => one.Id);
        var data = new CatalogData(
            ReadonlyBundle.Empty, [], [], more, [], [], [], CatalogData.Empty.PushNotificationMessages, [], CatalogProgressions.Empty);
        return Catalog.FromParts(
        [
            .. authored.Parts.Select(part => new CatalogPart(part.Key, catalog.Version, part.Value, deleted: false)),
            new CatalogPart(CatalogPartId.ValueOf("more_seasons"), catalog.Version, data, deleted: false),
        ]);
    }

    private static ItemBlueprint Follow(ItemBlueprint season, int number, DateTimeOffset start, TimeSpan length)
    {
        // A dictionary of its own, so the changes below do not reach the season it is copied from.
        var attributes = season.Attributes.ToDictionary();
        attributes["sku"] = $"{season.Id}_{number}";
        // The authored season counts as the first, so copy 1 gets season number 2, though its id
        // ends in _1.
        attributes["season_number"] = number + 1;
        attributes["start_at"] = start;
        attributes["end_at"] = start + length;
        return new ItemBlueprint(
            ItemBlueprintId.ValueOf($"{season.Id}_{number}"), season.Name, season.Tags, new ReadonlyBundle(attributes, copyOnWrite: false),
            season.Prices);
    }
}
