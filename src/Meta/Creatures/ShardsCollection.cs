/*
 * Links each shard currency to the one creature blueprint that uses it. CollectFrom builds the
 * whole index from the blueprints and fails if two of them share a currency, so a lookup has at
 * most one answer.
 */
namespace Tharn.Meta;

/// <summary>The currency that stands for one kind of creature.</summary>
public sealed record Shard(Currency Currency, Rarity Rarity, int TharnDbId, ItemBlueprintId TharnBlueprintId);

/// <summary>Finds the creature that a currency belongs to.</summary>
public sealed class ShardsCollection
{
    private readonly OrderedDictionary<Currency, Shard> _shards;

    private ShardsCollection(OrderedDictionary<Currency, Shard> shards) => _shards = shards;

    public IReadOnlyCollection<Shard> All => _shards.Values;

    public static Validated<ShardsCollection> CollectFrom(TharnBlueprintCollection tharns)
    {
        var shards = new OrderedDictionary<Currency, Shard>();
        // The filter also fills the dictionary: TryAdd stores the first creature of a currency and
        // refuses later ones, so three creatures with one currency give two errors. ToList makes
        // the query run, once, before the count is read and the dictionary is handed on.
        var errors = tharns
            .Where(tharn => !shards.TryAdd(
                tharn.ShardCurrency, new Shard(tharn.ShardCurrency, tharn.ShardRarity, tharn.TharnDbId, tharn.Id)))
            .Select(tharn => new ValidationError(
                "shard_currency", $"There are duplicate shard currency '{tharn.ShardCurrency}' in some tharns"))
            .ToList();
        return errors.Count > 0 ? Validated.Fail<ShardsCollection>(errors) : Validated.Success(new ShardsCollection(shards));
    }

    public Option<Shard> FindBy(Currency currency) => _shards.GetOptional(currency);

    /// <summary>
    /// Goes by the shard currency of the creature's blueprint, so its level makes no difference.
    /// </summary>
    public Option<Shard> FindBy(Tharn tharn) => FindBy(tharn.ShardsKind);
}
