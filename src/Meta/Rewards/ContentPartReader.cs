/*
 * Turns one catalog item into a typed reward part, or into a failure that carries the item. The
 * public Read checks the three attributes that items share; the private one picks a branch by
 * category, which looks the thing up in the blueprints given to the constructor where that is
 * needed. The part factory is called after these checks, so it gets blueprints that were found and
 * numbers within range. Nothing is kept between calls; rules across parts belong to ContentParser.
 */
namespace Tharn.Meta;

/// <summary>Reads one part of a reward and checks it against the catalog.</summary>
internal sealed class ContentPartReader(
    IContentPartFactory partFactory,
    TharnBlueprintCollection tharns,
    DetailsCollection<WeaponDetailBlueprint> weaponDetails,
    DetailsCollection<ArmorDetailBlueprint> armorDetails,
    IReadOnlyCollection<PremiumBlueprint> premiums)
{
    /// <summary>
    /// Stands for a missing "slot" attribute; it lies outside the accepted range, so it can't be
    /// taken for a real slot.
    /// </summary>
    private const int NoSlot = -1;
    /// <summary>
    /// Slots are accepted from this number on, so "slot=1" is refused.
    /// </summary>
    private const int FirstFreeSlot = 2;

    public Validated<IContentPart> Read(ItemBlueprint item)
    {
        // Whatever a lookup or a factory throws becomes a failure of this one item, so
        // ContentParser goes on to the next and still reports the rest.
        try
        {
            // The quantity has to be positive for every category, also for those that don't use
            // it: an ability with quantity 5 is read like one with 1, while 0 fails.
            return Validated.From(
                Validate.ShouldHasStringAttr(item, ContentParser.CategoryAttr),
                Validate.ShouldHasStringAttr(item, ContentParser.ThingAttr),
                Validate.ShouldHasIntAttr(item, ContentParser.QuantityAttr).FlatMap(quantity => quantity > 0
                    ? Validated.Success(quantity)
                    : Validated.Fail<int>(ContentParser.ErrorFor(item.Id), $"Non-positive quantity: {quantity}", item)),
                (category, thing, quantity) => (category, thing, quantity))
                .FlatMap(part => Read(item, part.category, part.thing, part.quantity));
        }
        catch (Exception error)
        {
            return Validated.Fail<IContentPart>(ContentParser.ErrorFor(item.Id), error.Message, item);
        }
    }

    /// <summary>
    /// The category is matched without regard to case, the thing as written: "BP_Premium" is not
    /// the battlepass thing. Part brings the branches to one type.
    /// </summary>
    private Validated<IContentPart> Read(ItemBlueprint item, string category, string thing, int quantity) =>
        category.ToLowerInvariant() switch
        {
            ContentParser.CurrencyCategory => Part(ReadMoney(item, thing, quantity)),
            ContentParser.TharnCategory or ContentParser.ItemCategory => Part(ReadTharn(item, thing, quantity)),
            ContentParser.WeaponDetailCategory => Part(ReadDetail(
                item, thing, quantity, weaponDetails, "weapon detail", "weapon detail", "WeaponDetail",
                partFactory.CreateWeaponDetailPart)),
            ContentParser.ArmorDetailCategory => Part(ReadDetail(
                item, thing, quantity, armorDetails, "ArmorDetail", "armor detail", "ArmorDetail", partFactory.CreateArmorDetailPart)),
            ContentParser.AbilityCategory => Part(ReadAbility(item, thing)),
            ContentParser.PremiumCategory => Part(ReadPremium(item, thing)),
            ContentParser.BattlepassCategory when thing == ContentParser.BattlepassThing => Part(partFactory.CreateBattlepassPart(item)),
            ContentParser.BattlepassCategory when thing == ContentParser.BattlepassPointsThing =>
                Part(partFactory.CreateBattlepassPointsPart(item, quantity)),
            ContentParser.BattlepassCategory =>
                Fail<IContentPart>(ContentParser.ThingAttr.Value, $"Unexpected battlepass thing '{thing}'", item),
            _ => Fail<IContentPart>(ContentParser.CategoryAttr.Value, $"Unexpected category '{category}'", item),
        };

    private Validated<IMoneyContentPart> ReadMoney(ItemBlueprint item, string thing, int quantity)
    {
        // A currency is known if it is in TharnCurrency.All or is the shard currency of a creature
        // in the collection, so a new creature brings its own with it.
        var currency = Currency.ValueOf(thing);
        return TharnCurrency.All.Contains(currency) || tharns.Any(tharn => tharn.ShardCurrency == currency)
            ? partFactory.CreateMoneyPart(item, new Money(currency, quantity))
            : Fail<IMoneyContentPart>(ContentParser.ThingAttr.Value, $"Unknown currency: '{currency}'.", item);
    }

    private Validated<ITharnContentPart> ReadTharn(ItemBlueprint item, string thing, int quantity)
    {
        // "wolf/lvl=5" gives the creature "wolf" at level 5; "wolf" alone gives level 1. Empty
        // segments are dropped, so "/" leaves none, and the length has to be checked before
        // segments[0] is read.
        var segments = thing.Split(ContentParser.ThingsDelimiter, StringSplitOptions.RemoveEmptyEntries);
        if (segments.Length == 0 || !FindTharn(segments[0]).TryGetValue(out var tharn))
        {
            return Fail<ITharnContentPart>(
                ContentParser.ErrorFor(thing), $"Should be Tharn from showcase or tharn balance prefix: {thing}", item);
        }

        var (first, last) = (tharn.Progression.FirstLevel, tharn.Progression.LastLevel);
        // The default level goes through the same range check: with levels 2 to 30, an item
        // without "lvl" fails. A level that can't be parsed is reported alone, before the quantity
        // is looked at.
        return ContentParser.ParseIntAttribute(ContentParser.ErrorFor(thing), segments, 1, "lvl", 1)
            .FlatMap(level => Validated.From(
                Validated.Success(quantity).And(
                    one => one == 1, ContentParser.ErrorFor(tharn.Id), $"Tharn quantity not equal to 1: '{quantity}'.", item),
                Validated.Success(level).And(
                    known => known >= first && known <= last,
                    ContentParser.ErrorFor(tharn.Id),
                    $"Tharn level should be in range [{first} .. {last}].",
                    item),
                (_, known) => known))
            .FlatMap(level => partFactory.CreateTharnPart(item, tharn, level));
    }

    private Option<TharnBlueprint> FindTharn(string name)
    {
        // An exact id wins; otherwise "wolf" is looked up as "wolf_showcase".
        var byId = tharns.Find(ItemBlueprintId.ValueOf(name));
        return byId.IsExists ? byId : tharns.Find(ItemBlueprintId.ValueOf($"{name}_showcase"));
    }

    /// <summary>The three names are how the messages call a detail that is missing, one whose creature is missing, and its kind.</summary>
    private Validated<TPart> ReadDetail<TDetail, TPart>(
        ItemBlueprint item,
        string thing,
        int quantity,
        DetailsCollection<TDetail> details,
        string missingName,
        string ownerlessName,
        string kind,
        Func<ItemBlueprint, TharnBlueprint, TDetail, Validated<TPart>> create)
        where TDetail : IDetailBlueprint
    {
        if (!details.Find(ItemBlueprintId.ValueOf(thing)).TryGetValue(out var detail))
            return Fail<TPart>(ContentParser.ThingAttr.Value, $"Can't find {missingName} with id '{thing}'", item);

        // The first creature that the detail names counts as its owner, and the part is made for
        // that one.
        var prefix = detail.Tharn[0];
        if (!tharns.Find(prefix).TryGetValue(out var tharn))
        {
            return Fail<TPart>(
                ContentParser.ThingAttr.Value, $"Can't find tharn for {ownerlessName} ({kind}={thing}, TharnBalancePrefix={prefix})", item);
        }

        return quantity == 1
            ? create(item, tharn, detail)
            : Fail<TPart>(ContentParser.QuantityAttr.Value, $"Quantity not equal to 1: '{quantity}'.", item);
    }

    private Validated<IAbilityContentPart> ReadAbility(ItemBlueprint item, string thing)
    {
        var property = ContentParser.ErrorFor(thing);
        // Empty segments are kept here, unlike in ReadTharn, because position tells ability from
        // creature: "/wolf" has to fail and not read "wolf" as the ability.
        var segments = thing.Split(ContentParser.ThingsDelimiter);
        if (segments.Length < 2 || string.IsNullOrWhiteSpace(segments[0]) || string.IsNullOrWhiteSpace(segments[1]))
        {
            return Fail<IAbilityContentPart>(
                property, "Ability thing should have format 'ability_balance_prefix/tharn_balance_prefix'", item);
        }

        var prefix = new TharnBalancePrefix(segments[1]);
        if (!tharns.Find(prefix).TryGetValue(out var tharn))
            return Fail<IAbilityContentPart>(property, $"Can't find tharn (tharn_balance_prefix={prefix})", item);

        var type = new AbilityType(segments[0].Trim());
        if (!tharn.Abilities.Find(type).TryGetValue(out var ability))
        {
            return Fail<IAbilityContentPart>(
                property, $"Can't find ability (tharn_balance_prefix={prefix},ability_balance_prefix={type})", item);
        }

        return ContentParser.ParseIntAttribute(property, segments, 2, "slot", NoSlot).FlatMap(slot =>
        {
            if (slot == NoSlot) return partFactory.CreateAbilityPart(item, tharn, ability, default);

            // Slots still to come don't count. With slots 1 to 3 open and 4 coming, last is 3, so
            // 2 and 3 pass while 1 and 4 fail. DefaultIfEmpty gives 0 where no slot is left, since
            // Max throws on an empty sequence; then no number passes.
            var last = tharn.InitialBalance.AbilitySlots.Where(known => !known.ComingSoon).Select(known => known.Number).DefaultIfEmpty()
                .Max();
            return slot >= FirstFreeSlot && slot <= last
                ? partFactory.CreateAbilityPart(item, tharn, ability, Option.Some(slot))
                : Fail<IAbilityContentPart>(property, $"Ability slot number should be in range [{FirstFreeSlot} .. {last}]", item);
        });
    }

    private Validated<IPremiumContentPart> ReadPremium(ItemBlueprint item, string thing)
    {
        var id = ProductId.ValueOf(thing);
        // DefaultReceiveContentVisitor throws on a product it can't find, so an unknown one is
        // refused here, while the reward is still being read.
        return premiums.Any(premium => premium.ProductId == id)
            ? partFactory.CreatePremiumPart(item, id)
            : Fail<IPremiumContentPart>(ContentParser.ErrorFor(thing), $"Premium with id={id} not found", item);
    }

    /// <summary>
    /// A Validated of a narrower part isn't a Validated of IContentPart, so the value is cast
    /// inside; a failure stays a failure.
    /// </summary>
    private static Validated<IContentPart> Part<T>(Validated<T> part)
        where T : IContentPart => part.Map(made => (IContentPart)made);

    private static Validated<T> Fail<T>(string property, string message, ItemBlueprint item) => Validated.Fail<T>(property, message, item);
}
