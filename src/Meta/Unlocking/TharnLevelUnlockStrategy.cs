namespace Tharn.Meta;

/// <summary>Opens when the creature that the thing belongs to has reached a level.</summary>
public sealed class TharnLevelUnlockStrategy<T>(int requiredTharnLevel, BundlePath marker) : UnlockStrategy<T>(marker)
    where T : Entity<T>
{
    public int RequiredTharnLevel { get; } = requiredTharnLevel;

    public override bool IsTrigger => true;

    public override bool IsCanBeUnlocked(TharnPlayer player, LockComponent<T> subject) => IsReached(subject);

    /// <summary>What was open once stays so for an exclusive lock alone; all others follow the creature's level.</summary>
    public override bool IsUnlocked(LockComponent<T> subject) =>
        IsReached(subject) || (subject.IsExclusiveLock && base.IsUnlocked(subject));

    private bool IsReached(LockComponent<T> subject) => subject.Tharn.TryGetValue(out var tharn) && tharn.Level >= RequiredTharnLevel;
}
