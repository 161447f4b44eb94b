namespace Tharn.Meta;

/// <summary>Compares players with the account level that something asks for.</summary>
public static class RequiredPlayerLevelExtensions
{
    /// <summary>A player without an account level counts as having the first.</summary>
    public static bool IsReachedBy(this RequiredPlayerLevel required, TharnPlayer player) =>
        !required.Resolve(player.Experiments).TryGetValue(out var level)
        || player.Profile.Progression.Map(progression => progression.ActualLevel).GetOrElse(1) >= level;
}
