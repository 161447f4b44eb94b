namespace Tharn.Meta;

/// <summary>One way to open a lock, made of the catalog; a lock with several needs all of them.</summary>
public interface IUnlockStrategy<T>
    where T : Entity<T>
{
    /// <summary>It opens by itself as soon as its condition holds.</summary>
    bool IsTrigger { get; }

    bool IsCanBeUnlocked(TharnPlayer player, LockComponent<T> subject);

    /// <summary>Takes what the unlocking costs.</summary>
    IUnlockResolution TryPerformUnlockRunUp(TharnPlayer player, LockComponent<T> subject);

    bool IsUnlocked(LockComponent<T> subject);

    /// <summary>Marks the item.</summary>
    void DoUnlock(T entity);
}
