using Nexarch.Domain.Model.Game;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>What the backend has made of a match.</summary>
/// <param name="Summary">The player's own.</param>
/// <param name="Before">The player before the match paid him.</param>
/// <param name="After">Null where the backend would not tell.</param>
internal sealed record ReceivedResult(
    IReadOnlyCollection<GameResult.Player> Participants, DirezIrorodedGameSummary Summary, TharnPlayerSnapshot Before,
    TharnPlayerSnapshot? After)
{
    public int ExpChange => After is null ? 0 : ExpOf(After) - ExpOf(Before);

    public int RatingChange => Summary.Achievements.Sum(achievement => achievement.Reward.RatingImpact.Value);

    private static int ExpOf(TharnPlayerSnapshot player) => player.Profile.Progression.Map(progression => progression.Exp).GetOrElse(0);
}
