/*
 * Checks what a wallet does with grants, withdrawals, limits and debt, both in its balances and in
 * the events it records on its operation. xUnit builds the class anew for each test case, so each
 * starts with an empty wallet. Events from the setup are cleared where a test then compares the
 * events of one movement.
 */
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Tests.Domain;

public class WalletTests
{
    private static readonly Currency Gold = TestCatalog.Gold;
    private readonly TestOperation _operation = new(TestCatalog.Instance);
    private readonly Wallet _wallet;

    public WalletTests() => _wallet = Wallet.Empty(_operation, EventPath.Root);

    [Fact]
    public void SourcesAreDrawnOnInTheirOrder()
    {
        _wallet.Grant(10, Gold, CurrencySource.Farm, null);
        _wallet.Grant(10, Gold, CurrencySource.Free, null);
        _wallet.Grant(5, Gold, CurrencySource.Paid, null);
        _operation.Events.Clear();
        _wallet.Withdraw(12, Gold, out var spent, null);
        // Paid gives its 5 first and Free the remaining 12 - 5 = 7, so 3 Free and 10 Farm stay:
        // 13.
        Assert.Equal([new SpentMoney(Gold, CurrencySource.Paid, 5), new SpentMoney(Gold, CurrencySource.Free, 7)], spent);
        Assert.Equal(
            [new MoneySpent(CurrencySource.Paid, Gold, 5), new MoneySpent(CurrencySource.Free, Gold, 7)],
            _operation.Events.Select(envelope => envelope.Event));
        Assert.Equal(13, _wallet[Gold]);
    }

    /// <summary>
    /// Each movement must throw without changing a balance or recording an event. 1001 gold is
    /// refused even with no gold in the wallet, while 1000 is accepted in the last test.
    /// </summary>
    public static TheoryData<Action<Wallet>> Refused => new(
        wallet => wallet.Withdraw(-5, Gold, null),
        wallet => wallet.Withdraw(new Price(-5, Gold), null),
        wallet => wallet.Grant(-5, Gold, CurrencySource.Free, null),
        wallet => wallet.Grant(1001, Gold, CurrencySource.Free, null),
        wallet => wallet.Grant(1, Gold, CurrencySource.Unknown, null));

    [Theory]
    [MemberData(nameof(Refused))]
    public void ARefusedMovementLeavesNoTrace(Action<Wallet> movement)
    {
        _wallet.Grant(1, Currency.ValueOf("dust"), CurrencySource.Farm, null);
        _operation.Events.Clear();
        Assert.Throws<ArgumentException>(() => movement(_wallet));
        Assert.Empty(_operation.Events);
        Assert.Equal((0, 1), (_wallet[Gold], _wallet[Currency.ValueOf("dust")]));
    }

    [Fact]
    public void AFullWalletTakesWhatFits()
    {
        var dust = Currency.ValueOf("dust");
        _wallet.Grant(7, dust, CurrencySource.Farm, null);
        _wallet.Grant(int.MaxValue, dust, CurrencySource.Free, null);
        // The 7 already held leave room for int.MaxValue - 7. This last grant finds no room and
        // records nothing, so the newest event is still the one before it.
        _wallet.Grant(1, dust, CurrencySource.Free, null);
        Assert.Equal(int.MaxValue, _wallet[dust]);
        Assert.Equal(new MoneyReceived(CurrencySource.Free, dust, int.MaxValue - 7), _operation.Events[^1].Event);
    }

    [Fact]
    public void AGrantPaysADebt()
    {
        // A restored snapshot may hold a negative amount; 100 against -5 leaves 95.
        var debt = new WalletSnapshot(new Dictionary<CurrencyWithSource, int> { [new(CurrencySource.Farm, Gold)] = -5 });
        var wallet = Wallet.Restore(_operation, EventPath.Root, debt);
        wallet.Grant(100, Gold, CurrencySource.Free, null);
        Assert.Equal(95, wallet[Gold]);
    }

    [Fact]
    public void NobodySpendsMoreThanTheyHave()
    {
        _wallet.Grant(1000, Gold, CurrencySource.Free, null);
        var error = Assert.Throws<NotEnoughtFunds>(() => _wallet.Withdraw(1001, Gold, null));
        Assert.Equal("Not enought funds: 1001 gold require but 1000 was found.", error.Message);
        _wallet.Withdraw(1000, Gold, null);
        Assert.Equal(0, _wallet[Gold]);
    }
}
