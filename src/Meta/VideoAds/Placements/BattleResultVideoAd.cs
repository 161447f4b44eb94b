/*
 * Keeps the bonus in the player's profile below battle_ad_bonus, as a battle id and one entry per
 * currency, and counts its views by day. Reading Bonus rebuilds it from those entries; assigning
 * it clears them and then writes the new ones. RegisterView leaves the bonus alone, so whoever
 * pays it out must also empty it.
 */
namespace Tharn.Meta;

/// <summary>The video that a player may watch after a match, and the bonus that waits for it.</summary>
public sealed class BattleResultVideoAd(ITharnCatalog catalog, ProfileUnion profile, VideoAdGlobal videoAdGlobal) : VideoAdPlacement(
    VideoViewCounter.Daily(profile.Attributes, "battle_ad_view_count", "battle_ad_reset_at", catalog.VideoAdGlobalSettings.ResetTime),
    catalog.BattleResultVideoAdSettings.ViewLimit, videoAdGlobal, catalog.BattleResultVideoAdSettings.LimitAffectsByGlobalLimit)
{
    private const string BonusRoot = "battle_ad_bonus";

    private static readonly BundlePath BattleIdAttr = "battle_id";

    private readonly BundleGroup _attributes = profile.Attributes.With(BonusRoot);

    public BattleResultVideoAdSettings Settings => catalog.BattleResultVideoAdSettings;

    public Option<VideoAdBonus> Bonus
    {
        get => GetBonus(catalog, _attributes);
        set
        {
            // SetBonus writes only what the new bonus holds; without this step, 50 of a currency
            // left from one match would join the next match's reward.
            RemoveBonus(profile.Attributes);
            value.Just(bonus => SetBonus(_attributes, bonus));
        }
    }

    public void RegisterView(DateTimeOffset now) => CountView(now);

    public static Option<VideoAdBonus> GetBonus(ITharnCatalog catalog, BundleGroup attributes)
    {
        if (!attributes.GetStringOptional(BattleIdAttr).TryGetValue(out var battleId)) return default;
        // Only currencies of the catalog are looked up, and a battle id with no amount above zero
        // counts as no bonus.
        var rewards = catalog.Raw.Currencies
            .Select(description => new Money(description.Currency, attributes.GetInt(description.Currency.Name, 0)))
            .Where(money => money.Amount > 0)
            .ToList();
        return rewards.Count > 0 ? Option.Some(new VideoAdBonus(new GameId(battleId), rewards)) : default;
    }

    public static void SetBonus(BundleGroup attributes, VideoAdBonus bonus)
    {
        attributes[BattleIdAttr] = bonus.BattleId.Value;
        foreach (var money in bonus.Rewards.Where(money => money.Amount > 0)) attributes[money.Currency.Name] = money.Amount;
    }

    /// <summary>
    /// Takes full paths from the profile's root, unlike GetBonus and SetBonus, whose group already
    /// begins at battle_ad_bonus.
    /// </summary>
    public static void RemoveBonus(BundleUnion attributes)
    {
        foreach (var path in attributes.ToDictionary().Keys.Where(path => path.Value.StartsWith(BonusRoot + "/", StringComparison.Ordinal)))
            attributes.Remove(path);
    }

    public sealed record VideoAdBonus(GameId BattleId, IReadOnlyCollection<Money> Rewards);
}
