using Engine;

namespace Tharn.Content;

public sealed class LeagueSettings : DbElement
{
    /// <summary>The league's id in the catalog; no database is built over a league without one.</summary>
    public string MetaId = null!;
    public Sprite? BigIcon;
    public Sprite? SmallIcon;
    public Sprite? SquadIcon;
    [Names(Named.Text)] public string LeagueName = "";

    /// <summary>Which of the league window's styles it has.</summary>
    public int LeaguePopupGradColor;
}
