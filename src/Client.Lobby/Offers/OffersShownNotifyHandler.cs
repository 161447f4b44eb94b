using Session.Preferences;

namespace Client.Lobby;

/// <summary>Knows which offers the player has seen, also after a restart. Whoever plays, it is that player's.</summary>
public sealed class OffersShownNotifyHandler(IPrefsDataProvider prefs)
{
    public bool WasOfferShown(string offerId) => prefs.AccountData?.NotifyData.OffersShown.Contains(offerId) ?? true;

    /// <returns>False when it had been shown before.</returns>
    public bool AddShownOffer(string offerId)
    {
        if (prefs.AccountData?.NotifyData is not { } data || data.OffersShown.Contains(offerId)) return false;
        data.OffersShown.Add(offerId);
        data.Save();
        return true;
    }
}
