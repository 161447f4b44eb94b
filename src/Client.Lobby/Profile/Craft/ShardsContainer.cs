using Nexarch.Domain.Model;
using Session.Preferences;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Notices of which creatures the player gets shards, and finds what he can make of them now.</summary>
public sealed class ShardsContainer
{
    private readonly HashSet<Currency> _changedShards = [];
    private Dictionary<Currency, int>? _lastShardsCounters;

    /// <summary>Call it with each new snapshot. What the player had before the first one is nothing new.</summary>
    public void UpdateAvailableShards(TharnPlayerSnapshot player, ITharnCatalog catalog)
    {
        var counters = catalog.Shards.All.ToDictionary(shard => shard.Currency, shard => player.Wallet[shard.Currency]);
        if (_lastShardsCounters is { } last)
            _changedShards.UnionWith(counters.Keys.Where(shard => counters[shard] > last.GetValueOrDefault(shard)));
        _lastShardsCounters = counters;
    }

    /// <summary>
    /// The best that can be made of what has come since the last call: first what the player was never offered, creatures before weapons
    /// before armour before abilities, and of those the strongest. Null for nothing.
    /// </summary>
    public ContentViewModel? PopAutoCraftItem(IPlayerInventoryViewModel inventory, IShardsAutocraftData shown)
    {
        if (_changedShards.Count == 0) return null;
        var bought = inventory.AllTharnInBag.OfType<TharnItemViewModel>().Where(tharn => _changedShards.Contains(tharn.Item.ShardsKind))
            .ToList();
        var item = inventory.AllTharnInStore.OfType<TharnBlueprintViewModel>()
            .Where(tharn => _changedShards.Contains(tharn.Blueprint.ShardCurrency))
            .Select(tharn => new Candidate(tharn, shown.HasTharnShown(tharn.BalancePrefix), 0))
            .Concat(bought.SelectMany(tharn => tharn.Equipment.GetAllWeaponDetailsInStore())
                .Select(detail => new Candidate(detail, shown.HasWeaponDetailShown(detail.BlueprintId), 1)))
            .Concat(bought.SelectMany(tharn => tharn.Equipment.GetAllArmorDetailsInStore())
                .Select(detail => new Candidate(detail, shown.HasArmorShown(detail.BlueprintId), 2)))
            .Concat(bought.SelectMany(tharn => tharn.Equipment.GetAllAbilitiesInStore())
                .Select(ability => new Candidate(ability, shown.HasAbilityShown(ability.AbilityType), 3)))
            .Where(candidate => candidate.Item.CanCraftWithShards)
            .OrderBy(candidate => candidate.IsShown).ThenBy(candidate => candidate.Kind).ThenByDescending(candidate => candidate.Item.Power)
            .FirstOrDefault().Item;
        _changedShards.Clear();
        return item;
    }

    private readonly record struct Candidate(ContentViewModel Item, bool IsShown, int Kind);
}
