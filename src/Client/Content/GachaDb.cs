using Engine;
using Tharn.Common.Logger;

namespace Client.Content;

/// <summary>
/// Looks up how the containers of the black market look. A container that nobody authored looks like the first scheduled one.
/// </summary>
public interface IGachaDb
{
    /// <summary>Letter case does not count.</summary>
    GachaContainerSettings GetGachaContainerSettings(string kind);

    GachaContainerSettings GetGachaContainerSettings(int dbId);
}

public sealed class ScriptableGachaDb(GachaDb db) : IGachaDb
{
    public GachaContainerSettings GetGachaContainerSettings(string kind)
    {
        var found = Array.Find(db.GachaSimpleContainers,
            container => container.Kind.Equals(kind, StringComparison.CurrentCultureIgnoreCase));
        if (found is not null) return found;
        Log.Error($"Gacha db doesn't contain settings with kind {kind}!");
        return db.GachaScheduledContainers[0];
    }

    public GachaContainerSettings GetGachaContainerSettings(int dbId)
    {
        if (Array.Find(db.GachaScheduledContainers, container => container.DbId == dbId) is { } found) return found;
        Log.Error($"Gacha db doesn't contain settings with db id {dbId}!");
        return db.GachaScheduledContainers[0];
    }
}

public sealed class GachaDb : Asset
{
    public GachaSimpleContainerSettings[] GachaSimpleContainers = [];
    public GachaScheduledContainerSettings[] GachaScheduledContainers = [];
}

/// <summary>How the card of a container is coloured.</summary>
public enum GachaContainerStyle
{
    Default = 0,
    Size = 1,
    Red = 2,
    Green = 3,
    Blue = 4,
    RankD = 5,
    RankC = 6,
    RankB = 7,
    RankA = 8,
    RankS = 9,
}

public abstract class GachaContainerSettings
{
    [Names(Named.Text)] public string ShortNameLocalizationKey = "";
    [Names(Named.Text)] public string FullNameLocalizationKey = "";
    [Names(Named.Text)] public string DetailsLocalizationKey = "";
    public Sprite? MainIcon;
    public GachaContainerStyle Style;
}

/// <summary>A container that can always be opened.</summary>
public sealed class GachaSimpleContainerSettings : GachaContainerSettings
{
    public string Kind = "";
}

/// <summary>A container that comes and goes.</summary>
public sealed class GachaScheduledContainerSettings : GachaContainerSettings
{
    public int DbId;
}
