/*
 * Models one level of a season and the two lines that it can reward. Its fields fill themselves
 * from the blueprint being parsed, so an instance is made inside Parsers.Parse, as
 * BattlepassSeasonDescription does.
 */
namespace Tharn.Meta;

/// <summary>The two tracks of a season; the premium one has to be bought.</summary>
public enum BattlepassLineKind
{
    Regular = 0,
    Premium = 1,
}

/// <summary>One level of a season: the points that complete it, and what it gives on each line.</summary>
public sealed class BattlepassLevelDescription(Func<Tag, Validated<BattlepassContent>> readContent)
    : IComparable<BattlepassLevelDescription>
{
    public readonly int Level = PositiveInt("level");
    public readonly int Points = PositiveInt("points");
    /// <summary>
    /// A line without a reward has no entry here, so look it up with TryGetValue. A level with
    /// regular_reward alone gives a dictionary of one.
    /// </summary>
    public readonly IReadOnlyDictionary<BattlepassLineKind, BattlepassContent> Rewards = Attributes.Custom(blueprint => Validated.From(
        RewardFrom(blueprint, "regular_reward", readContent),
        RewardFrom(blueprint, "premium_reward", readContent),
        (regular, premium) =>
        {
            var rewards = new Dictionary<BattlepassLineKind, BattlepassContent>();
            regular.Just(content => rewards.Add(BattlepassLineKind.Regular, content));
            premium.Just(content => rewards.Add(BattlepassLineKind.Premium, content));
            return rewards;
        })).Value;

    /// <summary>
    /// Orders levels by number, which ReadLevels needs for its sort; null comes first.
    /// </summary>
    public int CompareTo(BattlepassLevelDescription? other) => Level.CompareTo(other?.Level);

    private static Custom<int> PositiveInt(string path) => Attributes.Custom(blueprint =>
        Validate.ShouldHasIntAttr(blueprint, path).FlatMap(value => ValidationUtils.Positive(value, path, blueprint)));

    /// <summary>
    /// A missing attribute is valid and gives None, while a tag whose content can't be read is an
    /// error.
    /// </summary>
    private static Validated<Option<BattlepassContent>> RewardFrom(
        ItemBlueprint blueprint, BundlePath attribute, Func<Tag, Validated<BattlepassContent>> readContent) =>
        Validate.ShouldHasOptStringAttr(blueprint, attribute).FlatMap(tag => tag.TryGetValue(out var text)
            ? readContent(Tag.ValueOf(text)).Map(Option.Some)
            : Validated.Success<Option<BattlepassContent>>(default));
}
