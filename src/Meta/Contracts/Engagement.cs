// Shapes of quests, chests, leagues and results. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

public readonly record struct LeagueRating(int Value) : IComparable<LeagueRating>
{
    public static readonly LeagueRating Zero = default;

    public int CompareTo(LeagueRating other) => Value.CompareTo(other.Value);

    public static Validated<Option<LeagueRating>> OptionalFrom(ItemBlueprint blueprint, BundlePath path) => throw Open.Shape;
}

public sealed record LeagueGroupId(string Value);

public sealed class LeagueGroup
{
    public LeagueGroupId Id => throw Open.Shape;
}

public sealed class LeagueGroups
{
    public LeagueGroup GetGroupBy(LeagueRating rating) => throw Open.Shape;
}

public sealed class LeaguesConfig
{
    public LeagueGroups Groups => throw Open.Shape;
    public static Validated<LeaguesConfig> CreateFrom(ICatalog catalog) => throw Open.Shape;
}

public sealed class PlayerLeague(ProfileUnion profile, LeaguesConfig config)
{
    public LeagueRating Rating => throw Open.Shape;
    public LeagueRating RatingMax => throw Open.Shape;
    public LeagueGroup Group => throw Open.Shape;
}

public sealed class BattleChestDescription
{
    public static Validated<Option<BattleChestDescription>> Create(ICatalog catalog, LeagueGroups groups) => throw Open.Shape;
}

public sealed class QuestConfig
{
    public static Validated<QuestConfig> CreateFrom(
        ICatalog catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        bool validateConditions) => throw Open.Shape;
}

public sealed class TharnQuests(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, IBattlepassManager battlepassManager);

/// <summary>Counts what happened in one operation, for the quests.</summary>
public interface IQuestCounters
{
    void Add(string name, int value);
}

public sealed class TutorialConfig
{
    public static Validated<TutorialConfig> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class PromoVideoConfig
{
    public static Validated<PromoVideoConfig> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class PromoVideoUrl
{
    public static PromoVideoUrl From(IBundleAttributeProvider attributes) => throw Open.Shape;
}

public sealed class PushNotificationSettings
{
    public static Validated<PushNotificationSettings> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class VideoAdGlobalSettings
{
    public static Validated<VideoAdGlobalSettings> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class VideoAdGlobal(VideoAdGlobalSettings settings, ProfileUnion profile)
{
    public bool IsLimitReached => throw Open.Shape;
    public void VideoAdViewed(DateTimeOffset now) => throw Open.Shape;
}

public sealed class BattleResultVideoAdSettings
{
    public static Validated<BattleResultVideoAdSettings> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class TharnExpVideoAdSettings
{
    public static Validated<Option<TharnExpVideoAdSettings>> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class CinemaVideoAdSettings
{
    public static Validated<Option<CinemaVideoAdSettings>> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class OfferVideoAdSettings
{
    public static Validated<OfferVideoAdSettings> Create(ICatalog catalog) => throw Open.Shape;
}

public sealed class OfferVideoAd(OfferVideoAdSettings settings, ProfileUnion profile, VideoAdGlobal videoAdGlobal)
{
    public void RegisterView(DateTimeOffset now) => throw Open.Shape;
}

public sealed class RegularGiftSettings
{
    public static Validated<RegularGiftSettings> Create(ICatalog catalog) => throw Open.Shape;
}

/// <summary>A weighted choice.</summary>
public sealed class OneOf<T>
{
    public void Add(double weight, T value) => throw Open.Shape;
    public Option<T> Get() => throw Open.Shape;
}
