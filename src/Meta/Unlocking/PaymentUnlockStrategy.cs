/*
 * Supplies the paid base with a price that depends on the player's experiment group alone, so two
 * players may pay differently for the same thing.
 */
namespace Tharn.Meta;

/// <summary>The player pays in one of the game's currencies.</summary>
public sealed class PaymentUnlockStrategy<T>(PriceResolver unlockPrice, BundlePath marker, BundlePath[] markersOfPayment)
    : PaidUnlockStrategy<T>(marker, markersOfPayment)
    where T : Entity<T>
{
    public PriceResolver UnlockPrice { get; } = unlockPrice;

    protected override Option<Price> FindPrice(TharnPlayer player, LockComponent<T> subject) =>
        UnlockPrice.Resolve(player.Experiments.GetExperimentGroup);
}
