namespace Tharn.Meta;

/// <summary>What a lock calls when it opened: what was paid for it, and where to tell it.</summary>
public delegate void UnlockCallback(
    IReadOnlyCollection<Resource> spentResources, ITharnAnalytics? analytics, TharnAnalyticsTransaction? transaction);
