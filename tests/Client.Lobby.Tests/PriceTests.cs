using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class PriceTests
{
    /// <summary>An amber is worth a hundred scutes.</summary>
    private static readonly TharnCatalog Catalog = TharnCatalog.Create(new TestCatalog().Raw());

    [Theory]
    [InlineData("soft", 1234, 3, 1234, true, 0, null)]
    [InlineData("soft", 1234, 3, 1500, false, 266, 3)]
    [InlineData("soft", 1234, 2, 1500, false, 266, null)]
    [InlineData("soft", 0, 1, 1, false, 1, 1)]
    [InlineData("hard", 9000, 40, 50, false, 10, null)]
    public void APriceKnowsWhatIsLackingAndWhatCoversIt(
        string currency, int soft, int hard, int price, bool canPay, int missing, int? covers)
    {
        var data = PriceData.FromMoney(Wallet(soft, hard), new Price(price, Currency.ValueOf(currency)))!.Value;
        Assert.Equal((canPay, missing, covers), (data.IsAffordable, data.MissingFunds, data.PriceConversion?.SubstitutePrice));
    }

    [Fact]
    public void PricesSortByTheirKindThenByAmount()
    {
        var wallet = Wallet(1000, 5);
        var shards = Currency.ValueOf("alpha_shard");
        PriceData soft = Of("soft", 500), cheap = Of("soft", 100), hard = Of("hard", 10),
            strands = PriceData.FromShards(wallet, 20, shards, Rarity.Rare);
        ComplexPrice[] sorted = [default, new(soft, null), new(cheap, strands), new(hard, null), new(null, strands)];
        Assert.Equal(sorted, sorted.Reverse().Order());
        Assert.Equal([false, true, true, false, false], sorted.Select(static price => price.IsAffordable));

        PriceData Of(string currency, int amount) => PriceData.FromMoney(wallet, new Price(amount, Currency.ValueOf(currency)))!.Value;
    }

    private static TharnWallet Wallet(int soft, int hard) => new(Catalog, new WalletSnapshot(
    [
        new(new CurrencyWithSource(CurrencySource.Free, TharnCurrency.Soft), soft),
        new(new CurrencyWithSource(CurrencySource.Free, TharnCurrency.Hard), hard),
    ]));
}
