namespace Client.Lobby;

public enum StoreTab
{
    Bank = 0,
    StoreRandom = 1,
    Premium = 2,
    RealOffers = 3,
    AdOffers = 4,
}
