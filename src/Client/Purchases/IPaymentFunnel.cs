namespace Client.Purchases;

/// <summary>Follows a player through one visit of a screen that sells, so that statistics can join its steps.</summary>
public interface IPaymentFunnel
{
    void SendOpenEvent(string step, string screenName);

    void SendOfferShowEvent(string offerId, string? screenName = null);

    void SendTabShowEvent(string tabName, string? screenName = null);

    void SendCloseEvent(string step);

    /// <param name="priceType">"real", "hardOffer" or "videoad".</param>
    void SendTapEvent(string offerId, int buysCount, string priceType, decimal price, int adCount);

    void SendResultEvent(string step, string id, string transactionId, int buysCount, string priceType, decimal price, int adCount);
}
