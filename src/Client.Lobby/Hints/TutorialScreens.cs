using Client.Tutorials;
using Client.VideoAds;
using Tharn.Content;

namespace Client.Lobby;

/// <summary>What hints need in every place of the lobby: the screens that are the same everywhere, and who knows what is due.</summary>
public sealed record TutorialScreens(
    IStoreWindow Store, RegularGiftUpdater Gift, IMetaUpBarWindow Bar, IAutoCraftWindow Craft, ITharnDb TharnDb, IVideoAdsProvider VideoAds,
    ITutorialModel? Tutorial = null)
{
    public ITutorialModel Model { get; } = Tutorial ?? new FakeTutorialModel();
}
