/*
 * Plays a visit to a payment screen, a tap after its close and a second opening through
 * PaymentFunnelController, and checks how the events that reach the analytics callback are
 * numbered and grouped.
 */
using Client.Purchases;
using Session.Analytics;

namespace Client.Tests.Purchases;

public sealed class PaymentFunnelTests
{
    [Fact]
    public void TheStepsOfOneVisitAreFoundTogether()
    {
        var events = new List<IReadOnlyDictionary<string, object?>>();
        var funnel = new PaymentFunnelController(new AnalyticsService((_, properties) => events.Add(properties)));
        funnel.SendOpenEvent("bank_button", "Store");
        funnel.SendTabShowEvent("offers");
        funnel.SendTapEvent("pack", 2, "real", 1.99m, 0);
        funnel.SendResultEvent("success", "pack", "order", 2, "real", 1.99m, 0);
        funnel.SendCloseEvent("back");
        // Who goes on after that begins another visit, of the same screen.
        funnel.SendTapEvent("pack", 3, "real", 1.99m, 0);
        funnel.SendOpenEvent("popup", "Keys");

        Assert.Equal(["1 bank_button Store", "2 show_offers Store", "3 tap Store", "4 success Store", "2 exit_back Store", "3 tap Store",
            "1 popup Keys"],
            events.Select(one => $"{one["step_number"]} {one["step"]} {one["screen_name"]}"));
        // Seven events make three visits. The first five share an event_id; the tap after the
        // close has a new one, though its screen is still Store, and the popup has a third.
        Assert.Equal([5, 1, 1], events.GroupBy(one => one["event_id"]).Select(visit => visit.Count()));
        Assert.Equal((1.99m, 2), (events[2]["price"], events[2]["buys_count"]));
    }
}
