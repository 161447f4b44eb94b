namespace Client.Lobby;

public static class StoreTabHelper
{
    /// <summary>What statistics call a tab.</summary>
    public static string StoreTabToString(StoreTab tab) => tab switch
    {
        StoreTab.Bank => "bank",
        StoreTab.StoreRandom => "store_random_tab",
        StoreTab.Premium => "premium_shop",
        StoreTab.RealOffers or StoreTab.AdOffers => "offer",
        _ => "",
    };
}
