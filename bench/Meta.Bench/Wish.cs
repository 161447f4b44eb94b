using Nexarch.Sandbox;
using Tharn.Meta.Commands;

namespace Tharn.Meta.Bench;

/// <summary>Something to save for.</summary>
/// <param name="Kind">A creature, a rank, or a part of some rarity.</param>
/// <param name="Weight">How much players want its kind.</param>
/// <param name="IsForTeam">Serves in the next match.</param>
/// <param name="Buy">Buys it for the given currency.</param>
internal sealed record Wish(string Id, string Kind, int Weight, bool IsForTeam, Price Price, Price? InShards, Func<Currency, ICommand> Buy)
{
    private const string Creature = "creature", Rank = "rank";

    /// <summary>All that the player could buy if he had the money, the cheapest first.</summary>
    /// <param name="bought">The ids of the parts that he has bought: every creature needs its own.</param>
    public static IReadOnlyList<Wish> All(TharnPlayerSnapshot player, ITharnCatalog catalog, IReadOnlySet<string> bought) =>
    [
        .. Creatures(player, catalog).Concat(Ranks(player)).Concat(Parts(player).Where(part => !bought.Contains(part.Id)))
            .OrderBy(wish => wish.Price.Amount),
    ];

    /// <summary>The next creature, the next rank of the weakest or of the strongest one, or a part, for the team if it lacks any.</summary>
    public static Wish? Choose(IReadOnlyList<Wish> all, Random random)
    {
        var wishes = new List<Wish>();
        foreach (var kind in all.GroupBy(wish => wish.Kind))
        {
            var candidates = kind.Any(wish => wish.IsForTeam) ? kind.Where(wish => wish.IsForTeam).ToList() : [.. kind];
            wishes.AddRange(kind.Key switch
            {
                Creature => [candidates[0]],
                Rank => [kind.First(), .. kind.Skip(1).TakeLast(1)],
                _ => [candidates[random.Next(candidates.Count)]],
            });
        }

        var choice = random.NextDouble() * wishes.Sum(wish => wish.Likelihood);
        return wishes.FirstOrDefault(wish => (choice -= wish.Likelihood) < 0);
    }

    public bool CanBeCrafted(TharnWallet wallet) => Kind == Creature && InShards is { } shards && wallet.CanAfford(shards);

    /// <summary>Near things are wanted more than far ones.</summary>
    private double Likelihood => Weight / Math.Sqrt(Price.Amount);

    private static IEnumerable<Wish> Creatures(TharnPlayerSnapshot player, ITharnCatalog catalog)
    {
        var experiments = player.Raw.Experiments;
        var level = player.Profile.Progression.Value.ActualLevel;
        return
            from tharn in catalog.Tharns
            where tharn.IsAvailableInShop(experiments.GetExperimentGroup)
                && player.Inventory.CountTharnsWithType(tharn.BalancePrefix) == 0
                && !tharn.IsBuyLockedBySlotNumber(player.DropTeam)
                && level >= tharn.RequiredPlayerLevel.Resolve(experiments).GetOrElse(0)
            select new Wish(
                tharn.Id.Value,
                Creature,
                5,
                false,
                tharn.Price.Resolve(experiments.GetExperimentGroup).Value,
                tharn.ShardPrice.TryGetValue(out var shards) ? shards : null,
                currency => Command.BuyTharn(tharn.Id.Value, default, currency));
    }

    private static IEnumerable<Wish> Ranks(TharnPlayerSnapshot player) =>
        from tharn in player.Inventory.FindAllTharn()
        where tharn.MaxLevelInRank && !tharn.MaxLevelInProgression
        select new Wish(
            $"rank of {tharn.Id}", Rank, 2, false, tharn.GetUpgradeCurrencyPrice().Value, null,
            _ => Command.UpgradeTharn(tharn.Id.Value, null));

    private static IEnumerable<Wish> Parts(TharnPlayerSnapshot player)
    {
        var team = player.DropTeam.FindAllInstalledTharn().Select(tharn => tharn.Id).ToHashSet();
        return
            from tharn in player.Inventory.FindAllTharn()
            from detail in tharn.WeaponSlots.SelectMany(slot => slot.Blueprint.Details).Concat<IDetailBlueprint>(
                tharn.ArmorSlots.SelectMany(slot => slot.Blueprint.Details))
            where !detail.Default
                && detail.EquipStrategies.OfType<TharnLevelEquipStrategy>().All(condition => tharn.Level >= condition.RequiredTharnLevel)
            select new Wish(
                $"{detail.BlueprintId} for {tharn.Id}",
                detail.Rarity.ToString(),
                1,
                team.Contains(tharn.Id),
                detail.Price.Resolve(player.Raw.Experiments.GetExperimentGroup).Value,
                detail.ShardPrice.TryGetValue(out var shards) ? new Price(shards, tharn.ShardsKind) : null,
                currency => detail is WeaponDetailBlueprint
                    ? Command.Details.BuyWeaponDetailAndInstall(detail.BlueprintId, tharn.Id, currency)
                    : Command.Details.BuyArmorDetailAndInstall(detail.BlueprintId, tharn.Id, currency));
    }
}
