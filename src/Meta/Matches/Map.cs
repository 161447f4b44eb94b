using Nexarch.Common.Logging;

namespace Tharn.Meta;

/// <summary>A map that matchmaking may choose, the more often the more weight it has.</summary>
public sealed record Map(MapId Id, string Name, int Weight, int RequiredGamesCount)
{
    private static readonly Tag MapTag = "map";

    /// <summary>A map without weight is switched off.</summary>
    public static IReadOnlyList<Map> LoadAllFrom(ICatalog catalog, ILog? log = null)
    {
        var maps = new List<Map>();
        foreach (var blueprint in catalog.FindItemBlueprints(MapTag))
        {
            var weight = blueprint.Attributes.GetInt("weight", 0);
            if (weight > 0)
            {
                maps.Add(new Map(
                    MapId.ValueOf(blueprint.Id.Value), blueprint.Name, weight, blueprint.Attributes.GetInt("required_games_count", 0)));
            }
            else
            {
                log?.Warn($"Map '{blueprint.Name}' disabled.");
            }
        }

        return maps;
    }
}

/// <summary>Names a map; letter case does not count.</summary>
public sealed class MapId : StringId<MapId>, ILoggable
{
    private static readonly Interner<MapId> Known = new(text => new MapId(text));

    private MapId(string value)
        : base(value)
    {
    }

    public static MapId ValueOf(string value) => Known.Get(value);

    public LogPair ToLogPair() => new("map_id", Value);
}
