using Engine;

namespace Client.Content;

/// <summary>The names of the seasons.</summary>
public sealed class BattlePassDb : Asset
{
    public SeasonData[] Seasons = [];

    /// <summary>A reference to the season's name that other texts can take as a parameter.</summary>
    public string TryGetSeasonNameOrElse(int seasonDbId, string defaultValue) =>
        Array.Find(Seasons, season => season.DbId == seasonDbId) is { } season ? "@" + season.Name : defaultValue;
}

public sealed class SeasonData
{
    public int DbId;
    [Names(Named.Text)] public string Name = "";
}
