using Nexarch.Domain.Model.Game;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>What the backend has made of a match.</summary>
/// <param name="Summary">The player's own.</param>
/// <param name="Before">The player when the match began.</param>
/// <param name="After">Null where the backend would not tell.</param>
internal sealed record ReceivedResult(
    IReadOnlyCollection<GameResult.Player> Participants, DirezIrorodedGameSummary Summary, TharnPlayerSnapshot Before,
    TharnPlayerSnapshot? After)
{
    public int ExpChange => After?.Profile.Progression is { } after ? after.Exp - (Before.Profile.Progression?.Exp ?? 0) : 0;

    public int RatingChange => Summary.Achievements.Sum(achievement => achievement.Reward.RatingImpact);
}
