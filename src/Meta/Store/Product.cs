/*
 * Joins a catalog pack with the buyer's profile to tell how much money he gets, and grants it. The
 * bonus hangs on the profile's buy count, which Buy reads but doesn't raise; PurchaseHandler does
 * that after delivery.
 */
namespace Tharn.Meta;

/// <summary>A pack of money in the store, as one player sees it: his first purchase brings a bonus.</summary>
public sealed class Product(ProductBlueprint blueprint, TharnProfile profile)
{
    public ProductId Id => blueprint.Id;

    public string Sku => blueprint.Sku;

    public string BankDbId => blueprint.BankDbId;

    public Currency Currency => blueprint.Currency;

    public int BaseAmount => blueprint.Amount;

    public int BonusAmount => blueprint.BonusAmount;

    public string UiBonus => blueprint.UiBonus;

    public string DollarPrice => blueprint.DollarPrice;

    public bool IsBestChoice => blueprint.IsBestChoice;

    public bool IsPopular => blueprint.IsPopular;

    public int UiOrder => blueprint.UiOrder;

    public bool HasBonus => profile.GetBuyCount(Id) < 1;

    /// <summary>
    /// With a base of 100 and a bonus of 20 this is 120 until the first purchase is counted, then
    /// 100.
    /// </summary>
    public int Amount => HasBonus ? MoneyUtils.Add(BaseAmount, BonusAmount) : BaseAmount;

    public void Buy(TharnWallet wallet, ITharnAnalytics analytics)
    {
        var money = new Money(Currency, Amount);
        wallet.Grant(money, CurrencySource.Paid);
        analytics.TrackIncome(money, new TharnAnalyticsTransaction($"shop_{Currency.Name}", Id.Value));
    }
}
