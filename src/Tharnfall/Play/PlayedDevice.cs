using Client.Content;
using Client.Lobby;
using Client.Purchases;
using Client.Texts;
using Client.VideoAds;
using Engine;
using Session.Models;
using Session.Preferences;
using VX.Ads;
using VX.IAP;
using VX.NativeServices;

namespace Tharnfall.Play;

/// <summary>
/// What a phone would give the player's client: here everything stands on this machine, asks him on one sheet and keeps its records in his
/// folder. Servers and bots have none of it.
/// </summary>
public sealed class PlayedDevice : IDisposable
{
    /// <summary>For a network that asks for no key.</summary>
    private const string AnyKey = "local";

    private readonly string? _folder;
    private readonly LocalBridge _bridge;

    /// <param name="folder">Null for a player whom nobody remembers.</param>
    public PlayedDevice(Runtime runtime, ISheet sheet, string? folder)
    {
        (Sheet, _folder) = (sheet, folder);
        _bridge = new LocalBridge(runtime.MainThread);
        Services = new JniDispatcher(_bridge);
        Mediation = new LocalAds(sheet, Localize);
    }

    public ISheet Sheet { get; }

    public JniDispatcher Services { get; }

    public LocalAds Mediation { get; }

    public PurchaseModel CreatePurchases(IMetaData metaData, IClientAnalytics analytics, IPrefsDataProvider preferences, StoreDb storeDb)
    {
        var shelf = new StoreShelf(metaData, new ScriptableStoreDb(storeDb));
        var ledger = _folder is null ? null : Path.Combine(_folder, "purchases.json");
        new LocalStore(_bridge, Sheet, ledger, shelf.Find, Localize).AddTo(_bridge);
        return new PurchaseModel(new PurchaseContext(
            new PurchaseService(analytics, preferences, () => new NativeIAPService(Services)), metaData, analytics, Parse));

        PurchaseOperationContent? Parse(string sku, MetaResponse response) =>
            RewardParser.ParsePurchase(sku, response, metaData, out var isCompensation) is { Count: > 0 } rewards
                ? new PurchaseOperationContent(isCompensation, rewards)
                : null;
    }

    /// <param name="appKey">The mediation's.</param>
    public VideoAdsProvider CreateVideoAds(IClientAnalytics analytics, string appKey) => new(analytics, () =>
    [
        (new AdsProviderIronSource(Mediation, appKey.Length > 0 ? appKey : AnyKey, [AdUnit.Video]), 1),
        (new AdsProviderOstrel(new Dictionary<AdUnit, IPublisherAdvertising>()), 5),
    ]);

    public void Dispose()
    {
        Services.Dispose();
        _bridge.Dispose();
    }

    private static string Localize(string key) => LocalizationWrapper.Localize(key);
}
