using Client.VideoAds;
using Nexarch.Domain.Model;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Battle;

/// <summary>Offers a video for more of a match's rewards, shows it, and fetches the bonus from the backend.</summary>
/// <param name="setReward">Hears whether the bonus has come or can't be had.</param>
internal sealed class VideoBonus(BattleStateArgs args, IMetaData metaData, string gameId, Action<PostCombatRewardsState> setReward)
    : IDisposable
{
    private const int NoOfferLimit = -1;

    private readonly BattleWindows _windows = args.BattleWindows;
    private readonly IPostCombatVideoAdPopup _offer = args.BattleWindows.PostCombatVideoAdPopup;
    private readonly IVideoAdsProvider _provider = args.ViewArgs.VideoAdsProvider;

    /// <summary>The player, as long as there is a bonus to be had.</summary>
    private TharnPlayerSnapshot? _entitled;
    private IVideoAdInstance? _ad;
    private bool _isProcessing;

    /// <summary>The player was asked once more, and wants to go on.</summary>
    public bool IsDeclined => _offer.MainMenu.TryGet();

    /// <summary>What a video would pay this player; nothing where none can be shown.</summary>
    public IReadOnlyCollection<Money> Prepare(TharnPlayerSnapshot? player)
    {
        var video = player?.BattleResultVideoAd;
        var bonus = video is not null && !video.IsVideoAdLimitReached() && _provider.IsAvailable ? video.Bonus : default;
        _entitled = bonus.IsEmpty ? null : player;
        return bonus.Map(one => one.Rewards).GetOrElse([]);
    }

    /// <summary>How often a player who goes on without the video is asked once more; an experiment may say otherwise.</summary>
    private static int OfferLimit(TharnPlayerSnapshot player)
    {
        var limits = player.BattleResultVideoAd.Settings.OfferAdPopupViewLimit;
        return limits.TryGetValue(player.Experiments.GetExperimentGroup(TharnExperiments.PostCombatOfferAdPopup), out var own)
            ? own
            : limits[default];
    }

    /// <summary>For a player who wants to go on. False where the video is offered first.</summary>
    public bool LetsPlayerGo()
    {
        if (_entitled is null || !_provider.IsAvailable || args.ViewArgs.PrefsDataProvider?.AccountData is not { } account) return true;
        var limit = OfferLimit(_entitled);
        if (limit != NoOfferLimit && account.PostCombatVideoAdViews >= limit) return true;
        _offer.Show();
        account.PostCombatVideoAdViews++;
        return false;
    }

    public void PreUpdate()
    {
        if (_windows.ErrorPopup.IsShown && _windows.ErrorPopup.Close.TryGet()) _windows.ErrorPopup.Hide();
        if (_entitled is null || !(_windows.Overlays.PostCombatStatistic.ShowAd.TryGet() || _offer.ShowAd.TryGet())) return;
        _ad = _provider.Show(_entitled.BattleResultVideoAd.Settings.Placement);
        _offer.Hide();
        _entitled = null;
    }

    public void PostUpdate()
    {
        UpdateProcessingBlocker(_ad is not null);
        if (_ad is { State: VideoAdShowState.Error } && !_windows.ErrorPopup.IsShown)
        {
            setReward(PostCombatRewardsState.Disabled);
            if (!_ad.IsSkipped)
            {
                _windows.ErrorPopup.SetData("shop.error.1.header", "common.button.ok", "ad.popup.text");
                _windows.ErrorPopup.Show();
            }

            Dispose();
        }
        else if (_ad is { State: VideoAdShowState.Success } && metaData.State == MetaState.Connected)
        {
            _provider.SendVideoAdFunnelEvent(_ad, 4, "meta_request");
            _ad.State = VideoAdShowState.PostProcess;
            _ = RequestRewardIncreaseAsync(_ad);
        }
    }

    /// <summary>A video that nobody gives back would keep the provider busy for ever.</summary>
    public void Dispose()
    {
        if (_ad is not null) _provider.DisposeAd(_ad);
        _ad = null;
    }

    private async Task RequestRewardIncreaseAsync(IVideoAdInstance ad)
    {
        var response = MetaResponse.Failure;
        try
        {
            response = await metaData.ReceiveBattleResultVideoAdBonus(gameId, ad.Placement);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        if (!response.IsSuccess) (ad.State, ad.Result) = (VideoAdShowState.Error, "meta_server_error");
        _provider.SendVideoAdFunnelEvent(ad, 5, "meta_response");
        // The results may have closed meanwhile.
        if (!response.IsSuccess || ad != _ad) return;
        setReward(PostCombatRewardsState.Rewarded);
        Dispose();
    }

    private void UpdateProcessingBlocker(bool isProcessing)
    {
        if (isProcessing == _isProcessing) return;
        _isProcessing = isProcessing;
        if (isProcessing) _windows.TharnSpinnerPopup.Show();
        else _windows.TharnSpinnerPopup.Hide();
    }
}
