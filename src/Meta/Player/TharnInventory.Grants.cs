namespace Tharn.Meta;

// How creatures and details come into the inventory.

public sealed partial class TharnInventory
{
    public Tharn GrantTharn(ITharnAnalytics analytics, ItemBlueprintId tharnId, TharnAnalyticsTransaction? transaction) =>
        GrantTharn(analytics, tharnId, null, transaction);

    public Tharn GrantTharn(ITharnAnalytics analytics, ItemBlueprintId tharnId, int? level, TharnAnalyticsTransaction? transaction)
    {
        var tharn = NewTharn(tharnId);
        if (level is { } forced) tharn.ForceToLevel(forced);

        analytics.TrackIncome(tharn, transaction).Attach(tharn);
        return tharn;
    }

    /// <summary>What a creature costs this player in the given currency, or at all if none is given.</summary>
    public Option<Price> GetBuyPrice(TharnBlueprint blueprint, Currency? currency)
    {
        if (currency is not null && blueprint.ShardPrice.Filter(price => price.Currency == currency) is { IsExists: true } shardPrice)
            return shardPrice;

        return blueprint.Price.Resolve(_experiments).Filter(price => currency is null || price.Currency == currency);
    }

    public Tharn BuyTharn(
        ItemBlueprintId tharnId,
        ExperimentsSnapshot experiments,
        Option<PlayerLevelProgression> playerProgression,
        TharnWallet playerWallet,
        ITharnAnalytics analytics,
        Currency? currency = null)
    {
        var blueprint = _catalog.GetTharnBlueprint(tharnId);
        Demand(blueprint.IsAvailableInShop(_experiments), "because it not available in shop.");
        var count = TharnCount(blueprint);
        Demand(count < blueprint.MaxCount, $"because already have max count {count}");
        var price = GetBuyPrice(blueprint, currency).GetOrThrow(() => Refusal("because price is not specified."));
        Demand(
            !blueprint.IsBuyLockedBySlotNumber(new DropTeam(this, _catalog)),
            $"because it requires slot with number #{blueprint.RequiredSlot.GetOrElse(0)}, but it is closed.");
        if (blueprint.RequiredPlayerLevel.Resolve(experiments).TryGetValue(out var required)
            && playerProgression.TryGetValue(out var progression))
        {
            Demand(
                progression.ActualLevel >= required,
                $"because it requires player level {required} but {progression.ActualLevel} was found.");
        }

        playerWallet.Withdraw(price, out var spent);
        var tharn = NewTharn(tharnId);
        analytics.TrackExchange(spent.AsResource(), tharn, action => action.Attach(tharn));
        return tharn;

        void Demand(bool condition, string reason)
        {
            if (!condition) throw Refusal(reason);
        }

        TharnException Refusal(string reason) => new($"You can't buy this tharn '{tharnId}' {reason}");
    }

    /// <summary>Makes what a loot box put into the inventory as good as if it had been granted by itself.</summary>
    /// <returns>What analytics should know of it; nothing for most items.</returns>
    public Resource? Adopt(ItemUnion item)
    {
        if (TharnBlueprint.IsTharnBlueprint(item.BlueprintId, _catalog.Raw))
            return Tharn.New(_catalog, this, _experiments, item, NewCreationContext());

        _catalog.WeaponDetails.Find(item.BlueprintId).Just(blueprint => _weaponDetails.Add(item.Id, WeaponDetail.New(item, blueprint)));
        _catalog.ArmorDetails.Find(item.BlueprintId).Just(blueprint => _armorDetails.Add(item.Id, ArmorDetail.New(item, blueprint)));
        return null;
    }

    public WeaponDetail GrantWeaponDetail(WeaponDetailBlueprint blueprint)
    {
        var detail = WeaponDetail.New(Grant(blueprint), blueprint);
        _weaponDetails.Add(detail.Id, detail);
        return detail;
    }

    public ArmorDetail GrantArmorDetail(ArmorDetailBlueprint blueprint)
    {
        var detail = ArmorDetail.New(Grant(blueprint), blueprint);
        _armorDetails.Add(detail.Id, detail);
        return detail;
    }

    private Tharn NewTharn(ItemBlueprintId tharnId) =>
        Tharn.New(_catalog, this, _experiments, BackedInventory.GrantItem(tharnId, checkBlueprint: true), NewCreationContext());

    private ItemUnion Grant(IDetailBlueprint blueprint) => BackedInventory.GrantItem(blueprint.BlueprintId, checkBlueprint: true);
}
