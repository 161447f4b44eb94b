namespace Client.Purchases;

/// <summary>A pack of currency that is sold for real money.</summary>
/// <param name="DbId">Its record in the content database.</param>
/// <param name="Index">Its place in the bank.</param>
/// <param name="Amount">Without the bonus.</param>
/// <param name="BonusPercent">As the catalog writes it.</param>
public sealed record BankProductData(
    string Id, string Sku, string DbId, int Index, decimal Price, string PriceString, int Amount, int BonusAmount, string BonusPercent,
    bool HasBonus,
    bool IsBestChoice, bool IsPopular)
{
    /// <summary>What a purchase brings now.</summary>
    public int FullAmount => HasBonus ? Amount + BonusAmount : Amount;
}
