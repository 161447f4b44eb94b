using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Items;
using Tharn.Meta;

namespace MatchCatalogTests;

public sealed class BotBehaviourStrategyTests
{
    private static readonly string[] Numbers =
    [
        "patrol_weight", "capture_weight", "attack_weight", "orto_offset/initial", "orto_offset/decrease_time",
        "orto_offset/randomize_interval_min", "orto_offset/randomize_interval_max", "orto_offset/randomize_min", "orto_offset/randomize_max",
    ];

    [Fact]
    public void A_strategy_reads_its_numbers_and_reports_all_that_are_missing()
    {
        var values = Numbers.Select((path, i) => ((BundlePath)path, (BundleValue)(i + 0.5))).Append(("force_kill", "Y")).ToDictionary();
        Assert.Equal(
            new BotBehaviourStrategy
            {
                PatrolWeight = 0.5f, CaptureWeight = 1.5f, AttackWeight = 2.5f, OrtoOffsetInitial = 3.5f, OrtoOffsetDecreaseTime = 4.5f,
                OrtoOffsetRandomizeIntervalMin = 5.5f, OrtoOffsetRandomizeIntervalMax = 6.5f, OrtoOffsetRandomizeMin = 7.5f,
                OrtoOffsetRandomizeMax = 8.5f, CanForceAttackPlayer = true,
            },
            BotBehaviourStrategies.Create(Item(values)).Value);

        foreach (var path in Numbers[..3]) values.Remove(path);
        Assert.Equal(3, BotBehaviourStrategies.Create(Item(values)).Errors.Count());
    }

    private static ItemBlueprint Item(Dictionary<BundlePath, BundleValue> attributes) =>
        new(ItemBlueprintId.ValueOf("bot_easy"), "Easy", ["bot_behaviour"], new ReadonlyBundle(attributes, copyOnWrite: true), Prices.Empty);
}
