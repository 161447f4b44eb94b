using Engine;

namespace Tharn.Content;

/// <summary>Looks up how match modes are presented.</summary>
public interface IMatchModeDb
{
    MatchModeDb.MatchModeSettings? GetSettings(MatchMode mode);
}

public sealed class ScriptableMatchModeDb(MatchModeDb db) : IMatchModeDb
{
    public MatchModeDb.MatchModeSettings? GetSettings(MatchMode mode) => Array.Find(db.Modes, settings => settings.Mode == mode);
}

public sealed class MatchModeDb : Asset
{
    public MatchModeSettings[] Modes = [];

    /// <summary>A mode's name and the two tips that a match begins with.</summary>
    public sealed class MatchModeSettings
    {
        public MatchMode Mode;
        [Names(Named.Text)] public string Name = "";
        [Names(Named.Text)] public string FirstTipHeader = "";
        [Names(Named.Text)] public string FirstTipSubheader = "";
        [Names(Named.Text)] public string SecondTipHeader = "";
        [Names(Named.Text)] public string SecondTipSubheader = "";
    }
}
