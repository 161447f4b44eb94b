/*
 * Tests only the account level, never the subject; a requirement that resolves to no level counts
 * as reached, and the inherited run-up takes nothing.
 */
namespace Tharn.Meta;

/// <summary>Opens when the player's account has reached a level.</summary>
public sealed class PlayerLevelUnlockStrategy<T>(RequiredPlayerLevel requiredPlayerLevel, BundlePath marker) : UnlockStrategy<T>(marker)
    where T : Entity<T>
{
    public RequiredPlayerLevel RequiredPlayerLevel { get; } = requiredPlayerLevel;

    public override bool IsTrigger => true;

    public override bool IsCanBeUnlocked(TharnPlayer player, LockComponent<T> subject) => RequiredPlayerLevel.IsReachedBy(player);
}
