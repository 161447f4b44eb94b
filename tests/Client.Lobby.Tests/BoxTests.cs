using Client.Testing;
using Engine;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby.Tests;

/// <summary>
/// What players are told of a box before they open it, against what comes out: nothing else, nothing less and nothing more.
/// </summary>
public sealed class BoxTests
{
    private const int Openings = 100_000;

    private static readonly Lazy<TharnCatalog> Catalog = new(() => TharnCatalog.Create(
        new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly),
            FolderSource.FindAbove("content")).Load<AuthoredCatalog>("catalog.asset").ToCatalog()));

    [Theory]
    [InlineData("market_regular")]
    [InlineData("market_super")]
    [InlineData("catch_regular")]
    public void AContainerHoldsWhatItsCardShows(string box)
    {
        var content = GachaWellKnownLootBoxContent.CreateFrom(Catalog.Value.Shards, Find(box)).Value;
        var shown = RewardParser.ParseGachaWellKnownLootBox(new Visitor(), [content]).ToDictionary(
            reward => reward is TharnShardRangeRewardContent shard ? shard.ShardCurrency! : ((CurrencyRangeRewardContent)reward).Type,
            reward => reward is TharnShardRangeRewardContent shard
                ? (shard.MinValue, shard.MaxValue)
                : (((CurrencyRangeRewardContent)reward).MinValue, ((CurrencyRangeRewardContent)reward).MaxValue));
        Assert.Equivalent(shown, Open(box, static money => money.Currency));
    }

    [Theory]
    [InlineData("battle_chest_1")]
    [InlineData("battle_chest_3")]
    [InlineData("battle_chest_5_ancient")]
    [InlineData("battle_chest_premium")]
    public void AChestHoldsWhatItsRowTells(string box)
    {
        var shown = BattleChestContent.CreateFrom(Catalog.Value, LootBoxId.ValueOf(box)).Value;
        var all = shown.Currency.ToDictionary(one => one.Key.Name, one => (one.Value.MinQuantity, one.Value.MaxQuantity));
        foreach (var (rarity, range) in shown.Shards) all[rarity.ToString()] = (range.MinQuantity, range.MaxQuantity);
        Assert.Equivalent(all,
            Open(box,
                static money =>
                    Catalog.Value.Shards.FindBy(money.Currency).TryGetValue(out var shard)
                        ? shard.Rarity.ToString()
                        : money.Currency.Name));
    }

    /// <summary>The least and the most of each thing.</summary>
    private static Dictionary<TThing, (int Least, int Most)> Open<TThing>(string box, Func<Money, TThing> name) where TThing : notnull
    {
        var (lootBox, opened) = (Find(box), new Dictionary<TThing, (int Least, int Most)>());
        for (var opening = 0; opening < Openings; opening++)
        {
            var result = LootBoxOpenStrategy.Default.CreateBlank(lootBox, DefaultLootBoxResolver.Instance);
            Assert.Equal((0, 0, 0), (result.Items.Count, result.StackableItems.Count, result.Customs.Count));
            foreach (var thing in result.Money)
            {
                var (key, amount) = (name(thing.Thing), thing.Thing.Amount);
                opened[key] = opened.TryGetValue(key, out var known)
                    ? (Math.Min(known.Least, amount), Math.Max(known.Most, amount))
                    : (amount, amount);
            }
        }

        return opened;
    }

    private static LootBox Find(string box) => Catalog.Value.Raw.FindLootBox(LootBoxId.ValueOf(box)).Value;

    /// <summary>Somebody who owns nothing yet.</summary>
    private sealed class Visitor : MadeUpMeta
    {
        public override TharnCatalog Catalog => BoxTests.Catalog.Value;
    }
}
