namespace Tharn.Meta;

/// <summary>An amount of the two currencies that creatures are upgraded with.</summary>
public readonly record struct TharnMoney(int Soft, int Hard)
{
    public TharnMoney(WalletSnapshot wallet)
        : this(wallet[TharnCurrency.Soft], wallet[TharnCurrency.Hard])
    {
    }

    public TharnMoney(Price price)
        : this(price.Currency == TharnCurrency.Soft ? price.Amount : 0, price.Currency == TharnCurrency.Hard ? price.Amount : 0)
    {
        if (price.Currency != TharnCurrency.Soft && price.Currency != TharnCurrency.Hard)
            throw new NotSupportedException($"Currency {price.Currency.Name} is not supported");
    }

    public TharnMoney Add(TharnMoney other) => new(MoneyUtils.Add(Soft, other.Soft), MoneyUtils.Add(Hard, other.Hard));

    public bool CanAfford(TharnMoney price) => Soft >= price.Soft && Hard >= price.Hard;
}
