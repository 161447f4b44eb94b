namespace Tharn.Meta;

/// <summary>The player pays in shards of the creature that the thing belongs to.</summary>
public sealed class ShardsUnlockStrategy<T>(int unlockShardsCount, BundlePath marker, BundlePath[] markersOfPayment)
    : PaidUnlockStrategy<T>(marker, markersOfPayment)
    where T : Entity<T>
{
    public int UnlockShardsCount { get; } = unlockShardsCount;

    protected override Option<Price> FindPrice(TharnPlayer player, LockComponent<T> subject) =>
        subject.Tharn.Map(tharn => new Price(UnlockShardsCount, tharn.ShardsKind));
}
