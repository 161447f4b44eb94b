using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Tells those who advertise the game how far new players come. One for a client.</summary>
public sealed class MarketingAnalyticsHelper(IClientAnalytics analytics)
{
    /// <summary>Creatures that the player had when he was last looked at; 0 before the first time.</summary>
    private int _tharnNum;

    /// <summary>Once for each milestone: the player's account remembers it.</summary>
    public void TrySendDamageMarketingAnalytic(IMetaData metaData)
    {
        if (metaData.LatestPlayerSnapshot is not { } player || IsTooOld(metaData, player)) return;
        foreach (var milestone in player.Profile.MarketingAnalytics.DamageEvents)
        {
            if (milestone.WasSent || player.Profile.BattleStatistics.TotalDamage < milestone.DamageValue) continue;
            analytics.SendMarketingEvent(milestone.EventName);
            _ = metaData.SendMarketingAnalyticEvent(milestone.EventName);
        }
    }

    /// <summary>The first look after a start only counts.</summary>
    public void TrySendTharnPurchaseMarketingAnalytic(IMetaData metaData)
    {
        if (metaData.LatestPlayerSnapshot is not { } player || IsTooOld(metaData, player)) return;
        var count = metaData.Inventory.AllTharnInBag.Count;
        if (_tharnNum != 0 && _tharnNum != count && metaData.Catalog.MarketingAnalyticsConfig.TharnPurchaseEvents.Contains(count))
            analytics.SendMarketingEvent($"collect_tharn_{count}");
        _tharnNum = count;
    }

    private static bool IsTooOld(IMetaData metaData, TharnPlayerSnapshot player) =>
        metaData.MetaServerTime - player.Profile.RegisteredAt.UtcDateTime > metaData.Catalog.MarketingAnalyticsConfig.TimeLimit;
}

/// <summary>Looks at the player whenever he is another than before.</summary>
/// <param name="marketing">Null where nobody wants to know.</param>
public sealed class MarketingUpdater(MarketingAnalyticsHelper? marketing = null) : LobbyUpdater
{
    public override void TakePlayer(IMetaData metaData)
    {
        marketing?.TrySendDamageMarketingAnalytic(metaData);
        marketing?.TrySendTharnPurchaseMarketingAnalytic(metaData);
    }
}
