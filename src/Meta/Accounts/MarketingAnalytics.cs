namespace Tharn.Meta;

/// <summary>The milestones of damage that nobody has told the marketing service of yet.</summary>
public sealed class MarketingAnalytics(ITharnCatalog catalog, ProfileUnion profile)
{
    public IReadOnlyList<MarketingAnalyticsDamageEvent> DamageEvents { get; } =
    [
        .. catalog.MarketingAnalyticsConfig.Events
            .Select(milestone => new MarketingAnalyticsDamageEvent(profile, milestone.EventName, milestone.Value))
            .Where(milestone => !milestone.WasSent),
    ];
}

/// <summary>A milestone of damage, as one player stands to it.</summary>
public sealed class MarketingAnalyticsDamageEvent(ProfileUnion profile, string eventName, int damageValue)
{
    public string EventName => eventName;

    public int DamageValue => damageValue;

    public bool WasSent
    {
        get => profile.Attributes.GetBool(PathOf(eventName), false);
        set => profile.Attributes.Set(PathOf(eventName), value);
    }

    internal static BundlePath PathOf(string eventName) => $"marketing_analytic/{eventName}";
}
