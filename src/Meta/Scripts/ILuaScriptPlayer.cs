namespace Tharn.Meta;

/// <summary>What every script of the catalog may ask of a player, who stands before it as "P".</summary>
public interface ILuaScriptPlayer
{
    int GamesCount { get; }

    bool HasPremium { get; }

    int CurrentLeagueRating { get; }

    int MaxLeagueRating { get; }

    bool IsBattlePassSeasonActive { get; }

    int BattlePassLevel { get; }

    bool IsBattlePassLastLevelReached { get; }

    bool HasTharn(string type);

    bool HasTharnWithLevel(string type, int level);

    bool AllTharnsWithLevel(string type, int level);

    bool HasLockedAbility(string tharn, string ability);

    bool HasUnlockedAbility(string tharn, string ability);

    /// <summary>Whether the player may get one more creature of this type.</summary>
    bool HasAvailableTharns(string type);

    /// <summary>Whether one of the player's creatures could still learn this ability.</summary>
    bool HasAvailableAbilities(string ability);

    bool IsInExperimentGroup(string experiment, string group);

    string? GetExperimentGroup(string experiment);

    int CurrencyAmount(string currency);

    bool HasCurrency(string currency);
}
