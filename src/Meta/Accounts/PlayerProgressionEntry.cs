/*
 * Reads one level from its catalog blueprint: the number, the experience and an optional reward,
 * whose loot box is looked up in the catalog and turned into its content. PlayerProgression.From
 * calls this for each blueprint and checks how the levels fit together.
 */
namespace Tharn.Meta;

/// <summary>One account level: what it takes to leave it, and what leaving it gives.</summary>
public sealed record PlayerProgressionEntry(int Level, int Exp, Option<WellKnownLootBoxContent> RewardContent)
{
    /// <summary>
    /// Only the entry's own values are checked here: level must be at least 1, while exp may be 0.
    /// </summary>
    public static Validated<PlayerProgressionEntry> From(ICatalog catalog, ItemBlueprint blueprint) =>
        Protected.Result(protector => new PlayerProgressionEntry(
            protector.Strip(Validate.ShouldHasIntAttr(blueprint, "level")
                .And(level => level > 0, "level", "Level should be a positive integer value", blueprint)),
            protector.Strip(Validate.ShouldHasIntAttr(blueprint, "exp")
                .And(exp => exp >= 0, "exp", "Exp should be a positive integer value", blueprint)),
            protector.Strip(ReadReward(catalog, blueprint))));

    private static Validated<Option<WellKnownLootBoxContent>> ReadReward(ICatalog catalog, ItemBlueprint blueprint) =>
        Validate.ShouldHasOptStringAttr(blueprint, "reward").FlatMap(reward =>
        {
            // No reward is a valid level, but a reward that names an unknown loot box is an error.
            if (!reward.TryGetValue(out var id)) return Validated.Success(Option.None<WellKnownLootBoxContent>());

            return catalog.FindLootBox(LootBoxId.ValueOf(id)).TryGetValue(out var lootBox)
                ? WellKnownLootBoxContent.From(lootBox).Map(Option.Some)
                : Validated.Fail<Option<WellKnownLootBoxContent>>("reward", $"Reward loot box '{id}' not found", blueprint);
        });
}
