namespace Tharn.Meta;

/// <summary>Base of the strategies: each leaves a mark in the item that it helped to open.</summary>
public abstract class UnlockStrategy<T>(BundlePath marker) : IUnlockStrategy<T>
    where T : Entity<T>
{
    public abstract bool IsTrigger { get; }

    public abstract bool IsCanBeUnlocked(TharnPlayer player, LockComponent<T> subject);

    public virtual IUnlockResolution TryPerformUnlockRunUp(TharnPlayer player, LockComponent<T> subject) =>
        IsCanBeUnlocked(player, subject) ? new UnlockResolution(Resource.Free) : KeepCurrentStateResolution.Instance;

    public virtual bool IsUnlocked(LockComponent<T> subject) => subject.IsMarked(marker);

    public void DoUnlock(T entity) => entity.Mutable.Attributes.Set(marker, true);
}
