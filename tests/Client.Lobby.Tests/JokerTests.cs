using Client.Screens;
using Client.VideoAds;
using Client.View;
using Engine;
using Nexarch.Domain.Model.Items;
using Session.Models;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

public sealed class JokerTests : IDisposable, IVideoAdsProvider
{
    private readonly Runtime _runtime = new();
    private readonly PlayedMetaData _meta = new(new TestCatalog().Item(
        "lucky", "joker", ("rarity", "Epic"), ("lootbox_id", "regular_gift"), ("placement", "joker"), ("view_limit", -1)));

    private VideoAdInstance? _ad;

    /// <summary>The network has one video, and none while that runs.</summary>
    public bool IsAvailable => _ad is null;

    public void Dispose()
    {
        _meta.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void AJokerOpensAfterItsVideoWhileTheOthersWait()
    {
        _meta.Change(static (player, _) =>
        {
            for (var count = 0; count < 2; count++)
                player.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true);
        });
        var joker = _meta.LatestPlayerSnapshot!.Jokers.First();
        Assert.Equal(Tharn.Meta.Rarity.Epic, JokerRewardContent.Create(joker).Rarity);

        var popup = WatchedScreen.Create<IRewardPopup>();
        var screen = (WatchedScreen)(object)popup;
        screen.Answers["get_IsShown"] = true;
        var spinner = new BusySpinner(ScreenStandIn.Create<ITharnSpinnerPopup>(), ScreenStandIn.Create<IWindowsStack>());
        var dialog = ScreenStandIn.Create<ICommonDialog>();
        var videos = new VideoRewardUpdater(this, spinner, dialog);
        var jokers = new JokersUpdater(popup, videos, new Refusals(dialog), _meta);
        _runtime.Step(0.02);
        popup.JokerClick.Set(joker.Id.Value, "joker");
        Frame();
        Frame();

        _ad!.State = VideoAdShowState.Success;
        for (var frame = 0; frame < 100 && videos.IsWatching; frame++) Frame();
        Frame();
        Assert.Equal(joker.Id.Value, screen.Told[nameof(IRewardPopup.OpenJoker)]![0]);
        Assert.DoesNotContain(nameof(IRewardPopup.DisposeAllJokers), screen.Told.Keys);
        Assert.Single(_meta.LatestPlayerSnapshot!.Jokers);

        void Frame()
        {
            videos.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
            jokers.Act(ScreenStandIn.Create<IModelOperations>(), new SignedInModel(_meta));
            _runtime.Step(0.02);
        }
    }

    void IVideoAdsProvider.Initialize(string playerId)
    {
    }

    IVideoAdInstance IVideoAdsProvider.Show(string placement) => _ad = new VideoAdInstance(placement);

    void IVideoAdsProvider.DisposeAd(IVideoAdInstance ad) => _ad = null;

    void IVideoAdsProvider.SendVideoAdFunnelEvent(IVideoAdInstance instance, int stepNumber, string step)
    {
    }
}
