/*
 * Sends the steps of a visit to a selling screen as "payment_funnel" events that share one id. The
 * id is made by the first Send that finds none, kept for the steps after it, and cleared on open
 * and on close. The step number is fixed by the kind of event: 1 open, 2 show or exit, 3 tap, 4
 * result.
 */
using Session.Models;

namespace Client.Purchases;

/// <inheritdoc cref="IPaymentFunnel"/>
public sealed class PaymentFunnelController(IAnalyticsService analytics) : IPaymentFunnel
{
    /// <summary>Null while no screen that sells is open.</summary>
    private string? _id;
    private string _screenName = "";

    public void SendOpenEvent(string step, string screenName)
    {
        (_id, _screenName) = (null, screenName);
        // With _id just cleared, this makes a new one, so a visit that was never closed does not
        // lend its id to the next.
        Send(1, step);
    }

    public void SendOfferShowEvent(string offerId, string? screenName = null) => Send(2, "show", offerId, screenName: screenName);

    public void SendTabShowEvent(string tabName, string? screenName = null) => Send(2, "show_" + tabName, screenName: screenName);

    public void SendCloseEvent(string step)
    {
        // Sent before the id is cleared, or the exit would get an id of its own.
        Send(2, "exit_" + step);
        _id = null;
    }

    public void SendTapEvent(string offerId, int buysCount, string priceType, decimal price, int adCount) =>
        Send(3, "tap", offerId, "", buysCount, priceType, price, adCount);

    public void SendResultEvent(
        string step, string id, string transactionId, int buysCount, string priceType, decimal price, int adCount) =>
        Send(4, step, id, transactionId, buysCount, priceType, price, adCount);

    /// <summary>
    /// A screenName given here holds for this event only; null falls back to the name from
    /// SendOpenEvent.
    /// </summary>
    private void Send(
        int stepNumber, string step, string offerId = "", string transactionId = "", int buysCount = 0, string priceType = "",
        decimal price = 0, int adCount = 0, string? screenName = null) =>
        analytics.SendEvent(
            "payment_funnel",
            new Dictionary<string, object>
            {
                ["event_id"] = _id ??= Guid.NewGuid().ToString(), ["transactionId"] = transactionId, ["step"] = step,
                ["step_number"] = stepNumber, ["offer_id"] = offerId, ["screen_name"] = screenName ?? _screenName,
                ["price_type"] = priceType, ["buys_count"] = buysCount, ["price"] = price, ["videoad_count"] = adCount,
            },
            flush: true);
}
