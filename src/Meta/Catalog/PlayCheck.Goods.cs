namespace Tharn.Meta;

// What players are given and sold.

public static partial class PlayCheck
{
    /// <summary>A number with such a word in its name is paid, given or owned.</summary>
    private static readonly string[] WordsForAmounts =
    [
        "price", "amount", "quantity", "points", "_soft", "_hard", "exp_", "addexp", "bonus", "compensation", "max_count",
        "max_achievements",
    ];

    /// <summary>Some limits are written as -1, and in a fight less may be better.</summary>
    private static readonly string[] WordsForOthers = ["limit", "discount", "parameters/", "perkmod/", "spawn/"];

    private static readonly BundlePath DollarPriceAttr = "DollarPrice";
    private static readonly BundlePath[] ProductAmounts = ["amount", "BonusAmount"];

    private static readonly BundlePath[] ContentAttrs = ["Content", "regular_reward", "premium_reward"];

    private static IEnumerable<ValidationError> Debts(ICatalog catalog)
    {
        const string Message = "nobody can get or pay less than nothing";
        return
        [
            .. from place in Places(catalog)
               from attribute in place.Attributes
               where attribute.Value.AsObject() is int or long or double && attribute.Value.AsDouble() < 0 && IsAmount(attribute.Key.Value)
               select Fault(attribute.Key.Value, Message, place.Location),
            .. from item in catalog.ItemBlueprints
               where item.Prices.Values.Any(price => price.Amount < 0)
               select Fault("price", Message, item),
            .. from find in LootBoxGrants(catalog)
               where find.Amount < 0
               select Fault(find.Currency.Name, Message, find.Place),
        ];

        static bool IsAmount(string path) => ContainsAny(path, WordsForAmounts) && !ContainsAny(path, WordsForOthers);

        static bool ContainsAny(string path, string[] words) => words.Any(word => path.Contains(word, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>
    /// What isn't sold has none. A store with a price of its own sells the rest as well; on a player's own machine nobody can buy it.
    /// </summary>
    private static IEnumerable<ValidationError> DollarPrices(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        let price = item.Attributes.GetStringWithConversion(DollarPriceAttr, "")
        where (price != "" || item.HasTag(BattlepassConfig.SeasonTag)) && !IsPrice(price!)
        select Fault(DollarPriceAttr.Value, $"players read it as it stands: write it as \"4.99 USD\", not as \"{price}\"", item);

    private static bool IsPrice(string text) => text.Split(' ') is [var amount, _] && Shop.ReadPrice(amount) > 0;

    /// <summary>
    /// Whoever pays for a pass and has no more use for it gets its worth in amber. Where nobody can say that, he would get nothing. A
    /// catalog without amber for money is for a world in which nothing is sold for it.
    /// </summary>
    private static IEnumerable<ValidationError> LatePasses(TharnCatalog catalog) =>
        from season in catalog.BattlepassConfig.Seasons
        where catalog.Products.Any(static product => product.Currency == TharnCurrency.Hard) && Shop.GetWorth(catalog, season).IsEmpty
        select Fault(
            DollarPriceAttr.Value,
            "who pays too late gets as much amber for it: a pass and a pack of amber need a price such as \"4.99 USD\"",
            Item(catalog, season.Id));

    /// <summary>A grant above a currency's limit is refused whole, so nobody would ever get it.</summary>
    private static IEnumerable<ValidationError> Limits(ICatalog catalog)
    {
        var limits = catalog.Currencies.Where(currency => currency.Limit.IsExists)
            .ToDictionary(currency => currency.Currency, currency => currency.Limit.Value);
        return
            from grant in LootBoxGrants(catalog).Concat(ProductGrants(catalog)).Concat(RewardGrants(catalog))
            where limits.TryGetValue(grant.Currency, out var limit) && grant.Amount > limit
            select Fault(
                grant.Currency.Name, $"a grant of {grant.Amount} is above the limit of {limits[grant.Currency]} and would be refused",
                grant.Place);
    }

    private static IEnumerable<Grant> LootBoxGrants(ICatalog catalog) =>
        from box in catalog.LootBoxes
        from thing in box.Groups.SelectMany(one => one.Entries).Select(entry => entry.Thing).OfType<LootBoxThingCurrency>()
        select new Grant(new CustomErrorLocation($"LootBox(id={box.Id})"), thing.Currency, thing.MaxAmount);

    private static IEnumerable<Grant> ProductGrants(ICatalog catalog) =>
        from product in catalog.ItemBlueprints.Where(ProductBlueprint.IsProduct)
        let currency = Currency.ValueOf(TextOf(product, "currency") ?? TharnCurrency.Hard.Name)
        select new Grant(product, currency, ProductAmounts.Sum(path => NumberOf(product, path)));

    private static IEnumerable<Grant> RewardGrants(ICatalog catalog) =>
    [
        .. from item in catalog.ItemBlueprints
           where TextOf(item, "category") == "currency" && TextOf(item, "thing") is { Length: > 0 }
           select new Grant(item, Currency.ValueOf(TextOf(item, "thing")!), NumberOf(item, "quantity")),
        .. from offer in catalog.ItemBlueprints.Where(OfferBlueprint.IsOfferBlueprint)
           select new Grant(offer, TharnCurrency.Hard, NumberOf(offer, "CompensationHard")),
    ];

    /// <summary>What names a content that no item belongs to gives nothing.</summary>
    private static IEnumerable<ValidationError> EmptyContents(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        from path in ContentAttrs
        from content in item.Attributes.GetOptional(path)
        where content.AsObject() is string tag && (string.IsNullOrWhiteSpace(tag) || catalog.FindItemBlueprints(tag).Count == 0)
        select Fault(path.Value, $"there is no item with the tag \"{content}\", so it would give nothing", item);

    /// <summary>Some readers take any id and look for the box when it is to be opened.</summary>
    private static IEnumerable<ValidationError> UnknownLootBoxes(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        from attribute in item.Attributes
        where attribute.Key.Value.Split('/').Any(part => part is "lootboxid" or "lootbox_id")
            && attribute.Value.AsObject() is string id
            && (string.IsNullOrWhiteSpace(id) || catalog.FindLootBox(LootBoxId.ValueOf(id)).IsEmpty)
        select Fault(attribute.Key.Value, $"there is no loot box \"{attribute.Value}\"", item);

    /// <summary>Of what a box held, only money and jokers have a card.</summary>
    private static IEnumerable<ValidationError> UnseenFinds(TharnCatalog catalog) =>
        from box in catalog.Raw.LootBoxes
        from find in box.Groups.SelectMany(one => one.Entries).Select(entry => entry.Thing).OfType<LootBoxThingItem>()
        where catalog.Jokers.All(joker => joker.Id != find.ItemId)
        select Fault(
            find.ItemId.Value, "players who find it are not told: promise it in an offer, for a quest or on a season's level",
            new CustomErrorLocation($"LootBox(id={box.Id})"));

    private static IEnumerable<ValidationError> DailyGift(TharnCatalog catalog)
    {
        if (catalog.Raw.FindLootBox(RegularGift.LootBoxId).IsEmpty)
            yield return Fault(RegularGift.LootBoxId.Value, "there is no loot box of this name, so nobody gets the daily gift");
    }

    /// <summary>Players would see a creature whose strands they never get.</summary>
    private static IEnumerable<ValidationError> Strands(TharnCatalog catalog)
    {
        var known = catalog.Raw.Currencies.Select(description => description.Currency).ToHashSet();
        var given = LootBoxGrants(catalog.Raw).Concat(RewardGrants(catalog.Raw)).Select(grant => grant.Currency).ToHashSet();
        return
            from tharn in catalog.Tharns
            where tharn.ShardPrice.IsExists && !(known.Contains(tharn.ShardCurrency) && given.Contains(tharn.ShardCurrency))
            select Fault(
                StrandsAttr.Value,
                known.Contains(tharn.ShardCurrency)
                    ? $"nothing ever gives \"{tharn.ShardCurrency}\": no loot box and no reward has it"
                    : $"there is no currency \"{tharn.ShardCurrency}\"",
                Item(catalog, tharn.Id));
    }

    /// <summary>The store tells how many keys premium adds to a chest, and the chest's own box says how many there are.</summary>
    private static IEnumerable<ValidationError> PremiumKeys(TharnCatalog catalog)
    {
        var promised = catalog.PremiumConfig.GachaKeyBonusSize;
        return
            from id in catalog.BattleChest.SelectMany(chests => chests.Progression.Values).SelectMany(row => row)
                .SelectMany(chest => chest.PremiumLootBoxId).Distinct()
            let content = BattleChestContent.CreateFrom(catalog, id)
            where catalog.PremiumConfig.BattleChestBonusEnabled && promised > 0 && content.IsSuccess
            let held = content.Value.Currency.GetValueOrDefault(TharnCurrency.GachaKey)
            where promised < held.MinQuantity || promised > held.MaxQuantity
            select Fault(
                PremiumConfig.GachaKeyBonusPath.Value, $"players are promised {promised} keys, and {id} holds {held.MaxQuantity}",
                Settings.ErrorLocation);
    }

    /// <summary>After any number of spins another top prize is ahead.</summary>
    private static IEnumerable<ValidationError> SuperSteps(TharnCatalog catalog) =>
        from line in catalog.GachaConfig.Lines
        from end in line.Super.SelectMany(step => step.MaxSpinCount).Distinct()
        where !line.Super.Any(step => step.IsActiveAfter(end))
        select Fault("maxSpinCount", $"after {end} spins the line \"{line.Kind}\" has no super step any more", line.Super
            .Where(step => step.MaxSpinCount.Match(end)).Select(step => Item(catalog, step.Id.Id)).First());

    private sealed record Grant(IErrorLocation Place, Currency Currency, long Amount);
}
