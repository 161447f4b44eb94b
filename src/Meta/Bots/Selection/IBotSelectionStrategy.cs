namespace Tharn.Meta;

/// <summary>Tells for which players a kind of bot may be taken. Both ends of a range belong to it.</summary>
public interface IBotSelectionStrategy
{
    bool Allows(LeagueRating leagueRating, double gearScore);
}

public sealed record BotGearScoreSelectionStrategy(double MinGearScore, double MaxGearScore) : IBotSelectionStrategy
{
    public bool Allows(LeagueRating leagueRating, double gearScore) => MinGearScore <= gearScore && gearScore <= MaxGearScore;
}

public sealed record BotLeagueRatingSelectionStrategy(LeagueRating MinLeagueRating, LeagueRating MaxLeagueRating) : IBotSelectionStrategy
{
    public bool Allows(LeagueRating leagueRating, double gearScore) => MinLeagueRating <= leagueRating && leagueRating <= MaxLeagueRating;
}
