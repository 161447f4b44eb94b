/*
 * Turns a catalog item with the offer tag into a typed, checked description that Offer reads for
 * its price, content, limits and scripts. CreateFrom checks the tag first and then runs the
 * private constructor inside Parsers.Parse, which the attribute readers of the fields rely on.
 * Field initializers run before the constructor body, so their attributes are read first. After
 * that nothing changes; a player's own progress is kept in Offer.
 */
namespace Tharn.Meta;

/// <summary>A bundle that the store offers for a while, once its script finds the player fit for it.</summary>
public sealed class OfferBlueprint
{
    public static readonly Tag Tag = "offer";
    public static readonly BundlePath SkuAttr = "SKU";

    public readonly ProductId Id = Attributes.Custom(blueprint => ProductId.ValueOf(blueprint.Id.Value));
    public readonly ItemBlueprintId BlueprintId = Attributes.Custom(blueprint => blueprint.Id);
    /// <summary>
    /// Value is taken explicitly because C# allows no user-defined conversion to an interface type.
    /// </summary>
    public readonly IReadOnlyCollection<Tag> Tags = Attributes.Custom(blueprint => blueprint.Tags).Value;
    public readonly PromoVideoUrl PromoVideoUrl = Attributes.Custom(blueprint => PromoVideoUrl.From(blueprint.Attributes));
    /// <summary>
    /// An absent duration means one day. Offer adds it to the moment of activation to find the end.
    /// </summary>
    public readonly TimeSpan Duration = Attributes.Custom(blueprint => Validate
        .ShouldHasOptTimeSpanAttr(blueprint.Attributes, "duration", blueprint)
        .Map(duration => duration.GetOrElse(TimeSpan.FromDays(1))));
    public readonly OfferPrice Price = Attributes.Custom(OfferPriceParser.ParsePrice);
    public readonly string OfferDbId = Attributes.String("offer_db_id");
    public readonly OfferType OfferType =
        Attributes.Custom(blueprint => Validate.ShouldHasStringAttr(blueprint, "offer_type").Map(OfferType.ValueOf));
    /// <summary>
    /// Set in the constructor, since reading it needs the delegate passed there, which a field
    /// initializer can't reach.
    /// </summary>
    public readonly OfferContent Content;

    /// <summary>Given in place of a content that the player can't use any more.</summary>
    public readonly int CompensationHard;

    public readonly string ActivateConditionLuaScript;
    public readonly string CompleteConditionLuaScript;
    public readonly string InvalidateConditionLuaScript;
    public readonly int Priority;
    public readonly int UiOrder;
    public readonly string BadgeText;
    public readonly string Rarity;

    /// <summary>After so many purchases the offer is over; 0 means one, too.</summary>
    public readonly int BuyLimit;

    /// <summary>
    /// A null context turns the trial run of the scripts off; the attributes are still required.
    /// </summary>
    private OfferBlueprint(Func<Tag, Validated<OfferContent>> readContent, OfferContext? validatingContext)
    {
        // The order is that of the errors.
        Content = Attributes.Custom(blueprint =>
            Validate.ShouldHasStringAttr(blueprint, "Content").FlatMap(tag => readContent(Tag.ValueOf(tag))));
        // Zero is refused as well as negative amounts, so a player who is compensated gets at
        // least 1.
        CompensationHard = Attributes.Custom(blueprint =>
            Validate.ShouldHasIntAttr(blueprint, "CompensationHard").FlatMap(amount => amount > 0
            ? Validated.Success(amount)
            : Validated.Fail<int>($"Offer '{blueprint.Id}'", $"Non-positive hard compensation: {amount}", blueprint)));
        ActivateConditionLuaScript = Condition(validatingContext, "ActivateCondition");
        CompleteConditionLuaScript = Condition(validatingContext, "CompleteCondition");
        InvalidateConditionLuaScript = Condition(validatingContext, "InvalidateCondition");
        Priority = Attributes.Int("Priority", 9999);
        UiOrder = Attributes.Int("UiOrder", 0);
        BadgeText = Attributes.String("BadgeText", "");
        Rarity = Attributes.String("Rarity");
        BuyLimit = Attributes.Int("BuyLimit", 0);
    }

    public static bool IsOfferBlueprint(ItemBlueprint item) => item.HasTag(Tag);

    /// <summary>The known SKUs are those of all offers; they and the collections serve the trial run of the scripts.</summary>
    public static Validated<OfferBlueprint> CreateFrom(
        ICatalogData catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        ItemBlueprint item,
        Lazy<HashSet<string>> knownSku,
        bool validateOfferConditions) => Validate.ShouldHasTag(item, Tag).FlatMap(offer => Parsers.Parse(offer, () => new OfferBlueprint(
            tag => OfferContent.Create(catalog, tag, tharns, weaponDetails, armorDetails, premiums),
            validateOfferConditions ? OfferContext.CreateValidating(catalog, tharns, knownSku) : null)));

    /// <summary>
    /// Returns the script's text unchanged; the trial run only proves that it evaluates, and its
    /// result is dropped.
    /// </summary>
    private static Custom<string> Condition(OfferContext? validatingContext, string attribute) => Attributes.Custom(blueprint =>
        Validate.ShouldHasStringAttr(blueprint, attribute).FlatMap(script =>
        {
            try
            {
                validatingContext?.Eval(script);
                return Validated.Success(script);
            }
            catch (Exception error)
            {
                // Whatever the script throws becomes a validation error that names the offer and
                // the attribute, so one broken script is reported like any other bad attribute.
                return Validated.Fail<string>(
                    $"Offer '{blueprint.Id}'", $"Failed evaluating script '{attribute}': {error.Message}", blueprint);
            }
        }));
}
