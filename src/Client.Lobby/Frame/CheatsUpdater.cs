using Client.Cheats;
using Client.Purchases;
using Client.Screens;
using Client.Tutorials;
using Engine;
using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Does what testers ask of the lobby. In released builds nothing is ever asked.</summary>
public sealed class CheatsUpdater : LobbyUpdater
{
    private const string PreRegistrationSku = "pre_registration_reward";
    private const int PhotoSize = 300;

    private readonly IMetaCheatWindow _window;
    private readonly SharedCheatUpdater _shared;
    private readonly IProfile3DView? _stage;
    private readonly IPhotoMaker? _photos;
    private readonly IPurchase? _purchase;
    private readonly IAnalyticsService? _analytics;
    private Task? _pendingRequest;
    private (IAsyncResult<Texture> Photo, RawImage Image)? _photo;

    public CheatsUpdater(
        ICheatWindow window, ITutorialModel? tutorialModel = null, IProfile3DView? stage = null, IPhotoMaker? photos = null,
        IPurchase? purchase = null,
        IAnalyticsService? analytics = null)
    {
        (_window, _stage, _photos, _purchase, _analytics) = (window.Meta, stage, photos, purchase, analytics);
        _shared = new SharedCheatUpdater(window.Shared, tutorialModel);
        window.Categories = CheatWindowCategories.Meta;
        Window = window;
    }

    private ICheatWindow Window { get; }

    public override void Enter(IApplicationModel model) => Window.Show();

    public override bool Act(IModelOperations operations, IApplicationModel model)
    {
        ShowPhoto();
        if (_pendingRequest is { IsCompleted: true }) _pendingRequest = null;
        else if (_pendingRequest is null) Ask(model.MetaData!);
        if (_window.Show3dProfile.TryGet()) _stage?.ActivateView();
        if (_window.Hide3dProfile.TryGet()) _stage?.DisableView();
        if (_window.Show3dProfileTharn.TryGet())
            _stage?.ShowTharn(new TharnRenderData(1, 0, BarrelDbId: 2, AmmoDbId: 1, ScopeDbId: 0, 0, 0), TharnSize.M, false);
        if (_window.MakeTharnPhoto.TryGet(out var wanted) && _photos is not null)
        {
            var tharn = new TharnRenderData(wanted.TharnDbId, wanted.ArmorDbId, wanted.BarrelDbId, wanted.AmmoDbId, wanted.ScopeDbId, 0, 0);
            var texture = new Texture(PhotoSize, PhotoSize, new byte[PhotoSize * PhotoSize * 4]) { HasMipmaps = false };
            _photo = (_photos.MakeTharnPhoto(tharn, texture, FadeFxType.None), wanted.Image);
        }

        if (_window.InvokePreRegPurchase.TryGet()) TryPurchases();
        if (_window.InvokeCheatPurchaseAnalytics.TryGet()) TellPayment();
        _shared.Update();
        return false;
    }

    private static void UpgradeAllTharn(IMetaData metaData)
    {
        var player = metaData.LatestPlayerSnapshot!;
        foreach (var slot in player.DropTeam.FindAllSlots())
        {
            if (!slot.InstalledTharnId.TryGetValue(out var id)) continue;
            var tharn = player.Inventory.FindAllTharn().First(tharn => tharn.Id == id);
            EngineLog.Debug($"installedTharn = {tharn.Id} {tharn.Level} {tharn.Blueprint.Name}");
            EngineLog.Debug($"maxLevel = {tharn.MaxLevelInProgression}");
            if (!tharn.MaxLevelInProgression) _ = metaData.UpgradeTharn(tharn.Id.Value, "");
        }
    }

    private void Ask(IMetaData metaData)
    {
        if (_window.RefreshProfile.TryGet())
        {
            _pendingRequest = metaData.GetPlayerSnapshot(reloadFromServer: true);
        }
        else if (_window.UpgradeFromMinimumToUp.TryGet())
        {
            UpgradeAllTharn(metaData);
        }
        else if (_window.UpgradeFromMinimumToUp5x.TryGet())
        {
            for (var time = 0; time < 5; time++) UpgradeAllTharn(metaData);
        }
    }

    private void ShowPhoto()
    {
        if (_photo is not var (photo, image) || photo.AsyncResultType == AsyncResultType.InProgress) return;
        _photo = null;
        if (image.IsDestroyed) return;
        (image.Texture, image.Color) = (photo.Result, Color.White);
    }

    private void TryPurchases()
    {
        foreach (var product in _purchase?.BankProducts ?? [])
        {
            EngineLog.Debug($"{product.Sku} {product.Id}");
            if (product.Sku != PreRegistrationSku) continue;
            EngineLog.Debug("try purchase prereg");
            _purchase!.Buy(product.Id, product.Sku, product.DbId);
        }
    }

    private void TellPayment() => _analytics?.SendPaymentEvent(
        new Dictionary<string, object?>
        {
            ["transactionId"] = "FAKE-FAKE", ["orderId"] = "huge.gold.package", ["psUserSpentCurrencyAmount"] = 99,
            ["psUserSpentCurrencyCode"] = "fake",
            ["recipe"] = "{}",
        },
        new Dictionary<string, object?> { ["buys_count"] = 1 });
}
