namespace Tharn.Meta;

/// <summary>
/// One offer as a player has it: whether it runs, how often he bought it, how many videos he watched for it. Its item, which he gets when
/// the offer first begins, keeps all that.
/// </summary>
public sealed partial class Offer : IContentSource
{
    private const string ItemType = "offer";

    private static readonly BundlePath CompleteAttr = "complete";
    private static readonly BundlePath ActivatedAtAttr = "activated_at";
    private static readonly BundlePath GamesOnActivateAttr = "games_on_activate";
    private static readonly BundlePath BuyCountAttr = "buy_count";
    private static readonly BundlePath AdViewCountAttr = "ad_view_count";

    private readonly OfferBlueprint _blueprint;
    private readonly ITharnCatalog _catalog;
    private readonly TharnProfile _profile;
    private readonly TharnInventory _inventory;
    private readonly IBattlepassManager _battlepassManager;
    private readonly OfferVideoAd _offerVideoAd;
    private Option<ItemUnion> _item;

    public Offer(
        OfferBlueprint blueprint,
        ITharnCatalog catalog,
        TharnProfile profile,
        TharnInventory inventory,
        IBattlepassManager battlepassManager,
        OfferVideoAd offerVideoAd,
        Option<ItemUnion> item)
    {
        (_blueprint, _catalog, _profile, _inventory) = (blueprint, catalog, profile, inventory);
        (_battlepassManager, _offerVideoAd, _item) = (battlepassManager, offerVideoAd, item);
    }

    public ProductId Id => _blueprint.Id;

    public string OfferDbId => _blueprint.OfferDbId;

    public OfferType Type => _blueprint.OfferType;

    public IReadOnlyCollection<Tag> Tags => _blueprint.Tags;

    public OfferContent Content => _blueprint.Content;

    public int CompensationHard => _blueprint.CompensationHard;

    public PromoVideoUrl PromoVideoUrl => _blueprint.PromoVideoUrl;

    public string ActivateConditionLuaScript => _blueprint.ActivateConditionLuaScript;

    public string CompleteConditionLuaScript => _blueprint.CompleteConditionLuaScript;

    public string InvalidateConditionLuaScript => _blueprint.InvalidateConditionLuaScript;

    public int Priority => _blueprint.Priority;

    public int UiOrder => _blueprint.UiOrder;

    public string BadgeText => _blueprint.BadgeText;

    public string Rarity => _blueprint.Rarity;

    public int BuyLimit => _blueprint.BuyLimit;

    /// <summary>A price in videos counts those that the player has watched.</summary>
    public OfferPrice Price => _blueprint.Price is AdPrice price ? price with { CurrentViewsCount = AdViewCount } : _blueprint.Price;

    public Option<string> DollarPrice => (Price as DollarPrice)?.DollarPriceString.AsOption() ?? default;

    public int CurrentBuyCount => Read(BuyCountAttr, 0);

    public bool Active => _item.IsExists && !Complete;

    public bool Complete
    {
        get => _item.Map(IsComplete).GetOrElse(false);
        set => Item.Attributes.Set(CompleteAttr, value);
    }

    /// <summary>The last time that the offer began.</summary>
    public Option<DateTimeOffset> ActivatedAt =>
        _item.Map(item => item.Attributes.GetLongOptional(ActivatedAtAttr).TryGetValue(out var ticks)
        ? new DateTimeOffset(ticks, TimeSpan.Zero)
        : new DateTimeOffset(DateTime.SpecifyKind(item.CreatedAt, DateTimeKind.Utc)));

    /// <summary>
    /// How many games the player had played when the offer began, or was withdrawn before. Once that was not noted, and counts as long ago.
    /// </summary>
    public int GamesCountOnActivate => Read(GamesOnActivateAttr, _item.IsExists ? 0 : _profile.BattleStatistics.GamesCount);

    private int AdViewCount => Read(AdViewCountAttr, 0);

    /// <summary>The offer's item, which the player gets now if he has none.</summary>
    private ItemUnion Item
    {
        get
        {
            if (_item.IsEmpty)
            {
                _item = Option.Some(_inventory.BackedInventory.GrantItem(_blueprint.BlueprintId, checkBlueprint: true));
                _item.Value.Attributes.Set(Entity.ItemTypeAttr, ItemType)
                    .Set(GamesOnActivateAttr, _profile.BattleStatistics.GamesCount);
            }

            return _item.Value;
        }
    }

    public static bool IsComplete(ItemUnion item) => item.Attributes.GetBool(CompleteAttr, false);

    /// <summary>The time that is left of it.</summary>
    public TimeSpan Duration(DateTimeOffset now)
    {
        var end = ActivatedAt.GetOrThrow(() => new TharnException($"Offer is not active: {Id}")) + _blueprint.Duration;
        return end.HasCome(now) ? TimeSpan.Zero : end - now;
    }

    public bool IsExpired(DateTimeOffset now) => Duration(now) == TimeSpan.Zero;

    /// <summary>Begins the offer, also anew; one that runs goes on.</summary>
    public void Activate(DateTimeOffset now)
    {
        if (!Active)
        {
            Complete = false;
            Item.Attributes
                .Set(ActivatedAtAttr, now.UtcTicks)
                .Set(GamesOnActivateAttr, _profile.BattleStatistics.GamesCount)
                .Set(AdViewCountAttr, 0)
                .Set(BuyCountAttr, 0);
        }
    }

    /// <summary>While no season runs for the player there is no use in an offer of its points or its premium line.</summary>
    public bool CheckBattlePassContent(DateTimeOffset now) =>
        !Content.HasBattlePassOrPoints() || _battlepassManager.Battlepass.Filter(pass => pass.IsActive(now)).IsExists;

    private int Read(BundlePath path, int defaultValue) =>
        _item.FlatMap(item => item.Attributes.GetIntOptional(path)).GetOrElse(defaultValue);
}
