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

    /// <summary>Marks what the player was given before he had reached it.</summary>
    public static readonly BundlePath GivenAttr = "given";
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
            ? AreAll(static (strategy, self) => strategy.IsUnlocked(self), this) || IsMarked(LockComponent.GivenAttr)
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

    /// <summary>Opens what was given to the player, whatever it asks of others.</summary>
    public void Give(ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction)
    {
        Unlock(Resource.Free, analytics, transaction);
        if (!IsUnlocked) Mutable.Attributes.Set(LockComponent.GivenAttr, true);
    }

    private bool TryUnlock(TharnPlayer player, ITharnAnalytics analytics, Func<IUnlockStrategy<TEntity>, bool> isSelected)
    {
        Ensure.NotNull(player, nameof(player));
        return CanBeUnlocked
            && AreAll(
                static (strategy, asked) => strategy.IsUnlocked(asked.Self)
                    || (asked.Selected(strategy) && strategy.IsCanBeUnlocked(asked.Player, asked.Self)),
                (Self: this, Selected: isSelected, Player: player))
            && PayAndUnlock(player, analytics, isSelected);
    }

    private bool PayAndUnlock(TharnPlayer player, ITharnAnalytics analytics, Func<IUnlockStrategy<TEntity>, bool> isSelected)
    {
        var spent = unlockStrategies.Where(isSelected)
            .Select(strategy => strategy.TryPerformUnlockRunUp(player, this))
            .OfType<UnlockResolution>()
            .SelectMany(resolution => resolution.SpentResources)
            .ToList();
        Unlock(spent, analytics, null);
        return IsUnlocked;
    }

    /// <summary>Every lock of a player is looked at around most operations, so this makes no garbage.</summary>
    private bool AreAll<T>(Func<IUnlockStrategy<TEntity>, T, bool> test, T argument)
    {
        for (var i = 0; i < unlockStrategies.Count; i++)
        {
            if (!test(unlockStrategies[i], argument)) return false;
        }

        return true;
    }
}
