/*
 * Follows one withdrawal of hard currency through analytics. A player with paid and free rubies is
 * put into a session state, a resource movement is created from that state, and the wallet writes
 * the parts of the withdrawal into it. The movement must be created before the withdrawal, because
 * its balances are those at creation.
 */
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;

namespace Nexarch.Tests.Domain;

public class AnalyticsTests
{
    private static readonly Currency Ruby = Currency.ValueOf("ruby");
    private static readonly Currency Dust = Currency.ValueOf("dust");

    [Fact]
    public void AMovementKnowsTheBalancesBeforeIt()
    {
        var catalog = TestCatalog.Of(TestCatalog.Data(currencies:
        [
            new CurrencyDescription(Ruby, 0, default, CurrencyType.Hard),
            new CurrencyDescription(TestCatalog.Gold, 0, default, CurrencyType.Tracked),
            new CurrencyDescription(Dust, 0, default),
        ]));
        var player = EphemeralPlayer.Create(catalog, InventorySnapshot.Empty);
        // Ruby is the hard currency here, so its balance is 5 paid + 2 free = 7.
        player.Wallet.Grant(5, Ruby, CurrencySource.Paid, null);
        player.Wallet.Grant(2, Ruby, CurrencySource.Free, null);
        player.Wallet.Grant(9, Dust, CurrencySource.Free, null);
        var id = new PlayerId("p");
        var state = new PlayerState(new TestSession(id));
        state.SetPlayer(PlayerDataVersion.Initial, player);

        var analytics = new AnalyticsImplementation(id, state, catalog);
        var movement = (ResourceMovement)analytics.CreateResourceMovement("shop");
        player.Wallet.Withdraw(6, Ruby, movement);
        movement.TrackOutcome(new Resource("ruby", "ruby"));

        // Still 7 in total and 5 paid, although 6 are gone by now. Dust is neither hard nor
        // tracked, so it is absent.
        Assert.Equal(
            new Dictionary<Currency, ResourceMovement.MoneyAmount>
            {
                [CurrencyExtensions.HardCurrency] = new(7, 5),
                [TestCatalog.Gold] = new(0, 0),
            },
            movement.MoneyContext);
        // Paid money goes first: 6 = 5 paid + 1 free. The last part is the tracked outcome, which
        // has no source.
        Assert.Equal(
            [("hard", 5, "paid"), ("hard", 1, "free"), ("ruby", 1, null)],
            movement.Movements.Select(part => (part.Resource.Name, part.Resource.Amount, part.Resource.Source.GetOrElse(null))));
        Assert.Same(movement, Assert.Single(analytics.RegisteredActions));
        Assert.Equal("soft", catalog.GetSoftCurrency().Name);
    }
}
