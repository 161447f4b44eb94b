namespace Session.Preferences;

/// <summary>The last season that the player saw end.</summary>
public sealed class LastBattlePassSeasonData
{
    public int PassedLevel { get; set; }

    public int MaxLevel { get; set; }

    public int Number { get; set; }

    public int SeasonDbId { get; set; }

    public bool IsPurchased { get; set; }
}
