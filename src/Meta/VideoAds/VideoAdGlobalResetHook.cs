using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Before each operation, starts the video counters anew whose time has come.</summary>
public sealed class VideoAdGlobalResetHook : TharnHandlerBase, IBeforeCommandExecuteHook
{
    public void Execute()
    {
        DateTimeOffset now = Current.Time;
        Player.VideoAdGlobal.TryReset(now);
        Player.BattleResultVideoAd.TryReset(now);
        Player.TharnExpVideoAd.Just(ad => ad.TryReset(now));
        Player.CinemaVideoAd.Just(ad => ad.TryReset(now));
        Player.OfferVideoAd.TryReset(now);
    }
}
