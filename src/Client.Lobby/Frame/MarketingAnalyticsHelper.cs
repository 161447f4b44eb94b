using Session.Models;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Tells those who advertise the game how far new players come. One for a client.</summary>
/// <param name="analytics">Null where nobody counts.</param>
public sealed class MarketingAnalyticsHelper(IAnalyticsService? analytics = null)
{
    /// <summary>Creatures that the player had when he was last looked at; 0 before the first time.</summary>
    private int _tharnNum;

    /// <summary>On their way to the player's account.</summary>
    private readonly HashSet<string> _sent = [];

    /// <summary>Once for each milestone: the player's account remembers it.</summary>
    public void TrySendDamageMarketingAnalytic(IMetaData metaData)
    {
        if (analytics is null || metaData.LatestPlayerSnapshot is not { } player || IsTooOld(metaData, player)) return;
        foreach (var milestone in player.Profile.MarketingAnalytics.DamageEvents)
        {
            if (milestone.WasSent || player.Profile.BattleStatistics.TotalDamage < milestone.DamageValue
                || !_sent.Add(milestone.EventName))
            {
                continue;
            }
            analytics.SendMarketingEvent(milestone.EventName);
            _ = metaData.SendMarketingAnalyticEvent(milestone.EventName);
        }
    }

    /// <summary>The first look after a start only counts.</summary>
    public void TrySendTharnPurchaseMarketingAnalytic(IMetaData metaData)
    {
        if (analytics is null || metaData.LatestPlayerSnapshot is not { } player || IsTooOld(metaData, player)) return;
        var count = metaData.Inventory.AllTharnInBag.Count;
        if (_tharnNum != 0 && _tharnNum != count && metaData.Catalog.MarketingAnalyticsConfig.TharnPurchaseEvents.Contains(count))
            analytics.SendMarketingEvent($"collect_tharn_{count}");
        _tharnNum = count;
    }

    private static bool IsTooOld(IMetaData metaData, TharnPlayerSnapshot player) =>
        metaData.MetaServerTime - player.Profile.RegisteredAt.UtcDateTime > metaData.Catalog.MarketingAnalyticsConfig.TimeLimit;
}

/// <summary>Looks at the player whenever he is another than before.</summary>
public sealed class MarketingUpdater(MarketingAnalyticsHelper marketing) : LobbyUpdater
{
    public override void TakePlayer(IMetaData metaData)
    {
        marketing.TrySendDamageMarketingAnalytic(metaData);
        marketing.TrySendTharnPurchaseMarketingAnalytic(metaData);
    }
}
