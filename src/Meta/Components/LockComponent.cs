namespace Tharn.Meta;

/// <summary>Something that may be locked.</summary>
public interface IUnlockable
{
    bool IsUnlocked { get; }
}

/// <summary>What all locks have in common.</summary>
public static class LockComponent
{
    public static readonly BundlePath UnlockedAttr = "unlocked";
}

/// <summary>The lock of an entity: tells whether it is open, whether the player could open it now, and opens it.</summary>
public sealed class LockComponent<TEntity>(
    TEntity entity,
    bool isComingSoon,
    IReadOnlyList<IUnlockStrategy<TEntity>> unlockStrategies,
    Option<Tharn> tharn,
    bool isExclusiveLock,
    UnlockCallback? unlockCallback,
    Func<bool>? customLock = null)
    : ComponentBase<TEntity>(entity), IUnlockable
    where TEntity : Entity<TEntity>
{
    /// <summary>A lock of something that is not only announced.</summary>
    public LockComponent(
        TEntity entity,
        IReadOnlyList<IUnlockStrategy<TEntity>> unlockStrategies,
        Option<Tharn> tharn,
        bool isExclusiveLock,
        UnlockCallback? unlockCallback,
        Func<bool>? customLock = null)
        : this(entity, false, unlockStrategies, tharn, isExclusiveLock, unlockCallback, customLock)
    {
    }

    /// <summary>The thing is announced, and can't be unlocked yet.</summary>
    public bool IsComingSoon => isComingSoon;

    /// <summary>What the creature's level opened stays open, whatever the level is later.</summary>
    public bool IsExclusiveLock => isExclusiveLock;

    public IReadOnlyList<IUnlockStrategy<TEntity>> UnlockStrategies => unlockStrategies;

    /// <summary>The creature that the entity belongs to.</summary>
    public Option<Tharn> Tharn => tharn;

    public bool IsLockedByCustomLogic => customLock?.Invoke() ?? false;

    public bool CanBeUnlocked => !isComingSoon && !IsLockedByCustomLogic;

    public bool IsLocked => !IsUnlocked;

    public bool IsUnlocked => CanBeUnlocked
        && (unlockStrategies.Count > 0
            ? unlockStrategies.All(strategy => strategy.IsUnlocked(this))
            : IsMarked(LockComponent.UnlockedAttr));

    public bool IsUnlockedByNonTriggeredStrategies =>
        unlockStrategies.All(strategy => strategy.IsTrigger || strategy.IsUnlocked(this));

    /// <summary>The player could open it now, and there is something for him to do.</summary>
    public bool IsReadyForUnlock(TharnPlayer player) =>
        CanBeUnlocked
        && unlockStrategies.Count > 0
        && !IsUnlocked
        && unlockStrategies.All(strategy => strategy.IsUnlocked(this) || strategy.IsCanBeUnlocked(player, this));

    /// <summary>The level that the creature needs; 0 if its level does not matter.</summary>
    public int TharnLevelForUnlock() =>
        unlockStrategies.OfType<TharnLevelUnlockStrategy<TEntity>>().FirstOrDefault()?.RequiredTharnLevel ?? 0;

    /// <summary>Opens what opens by itself; the player pays nothing.</summary>
    public bool TryUnlockViaTriggeredStrategies(TharnPlayer player, ITharnAnalytics analytics) =>
        TryUnlock(player, analytics, strategy => strategy.IsTrigger);

    /// <summary>Opens it if the player fulfils every condition, and takes the price.</summary>
    public bool TryUnlock(TharnPlayer player, ITharnAnalytics analytics) => TryUnlock(player, analytics, _ => true);

    /// <summary>Opens it for nothing.</summary>
    public void Unlock() => Unlock(Resource.Free, null, null);

    public void Unlock(IReadOnlyCollection<Resource> spentResources, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction)
    {
        if (isComingSoon) throw new TharnException($"Unexpected trying of unlock {typeof(TEntity).Name} in 'Coming Soon' state.");

        if (IsUnlocked && Entity.Id.IsExists) return;

        if (unlockStrategies.Count == 0) Mutable.Attributes.Set(LockComponent.UnlockedAttr, true);

        foreach (var strategy in unlockStrategies) strategy.DoUnlock(Entity);

        unlockCallback?.Invoke(spentResources, analytics, transaction);
    }

    private bool TryUnlock(TharnPlayer player, ITharnAnalytics analytics, Func<IUnlockStrategy<TEntity>, bool> isSelected)
    {
        Ensure.NotNull(player, nameof(player));
        if (!CanBeUnlocked
            || !unlockStrategies.All(strategy =>
                strategy.IsUnlocked(this) || (isSelected(strategy) && strategy.IsCanBeUnlocked(player, this))))
        {
            return false;
        }

        var spent = unlockStrategies.Where(isSelected)
            .Select(strategy => strategy.TryPerformUnlockRunUp(player, this))
            .OfType<UnlockResolution>()
            .SelectMany(resolution => resolution.SpentResources)
            .ToList();
        Unlock(spent, analytics, null);
        return IsUnlocked;
    }
}
