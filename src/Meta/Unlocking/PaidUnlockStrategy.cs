/*
 * Sells an unlock: a subclass names the price, the wallet decides whether it can be paid, and the
 * run-up withdraws it. The run-up leaves no mark, so DoUnlock has to follow before another
 * attempt, or the price is taken again.
 */
namespace Tharn.Meta;

/// <summary>Base of the strategies by which a player buys the unlocking. Whichever he paid, the others count as paid too.</summary>
public abstract class PaidUnlockStrategy<T>(BundlePath marker, BundlePath[] markersOfPayment) : UnlockStrategy<T>(marker)
    where T : Entity<T>
{
    public sealed override bool IsTrigger => false;

    public sealed override bool IsCanBeUnlocked(TharnPlayer player, LockComponent<T> subject) =>
        FindPrice(player, subject).TryGetValue(out var price) && player.Wallet.CanAfford(price);

    public sealed override IUnlockResolution TryPerformUnlockRunUp(TharnPlayer player, LockComponent<T> subject)
    {
        // The second test also proves that a price exists, which reading Value below relies on.
        if (IsUnlocked(subject) || !IsCanBeUnlocked(player, subject)) return KeepCurrentStateResolution.Instance;

        player.Wallet.Withdraw(FindPrice(player, subject).Value, out var spent);
        return new UnlockResolution([.. spent.Select(money => (Resource)money)]);
    }

    public sealed override bool IsUnlocked(LockComponent<T> subject) => markersOfPayment.Any(subject.IsMarked);

    protected abstract Option<Price> FindPrice(TharnPlayer player, LockComponent<T> subject);
}
