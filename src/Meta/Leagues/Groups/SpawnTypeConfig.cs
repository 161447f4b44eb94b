/*
 * Picks the spawn type of a match by weights from a league's blueprint. Create builds one weighted
 * choice under the empty key and one for each experiment group with a weight of its own. Resolve
 * takes the group's choice or falls back to the empty key, so the dictionary has to hold that key.
 */
namespace Tharn.Meta;

/// <summary>How often a league's matches are played for tokens and how often for lives; groups of an experiment may differ.</summary>
public sealed class SpawnTypeConfig(IReadOnlyDictionary<Option<ExperimentGroup>, OneOf<SpawnType>> choices)
{
    private const string Tokens = "spawn_type/tokens/weight";
    private const string Lives = "spawn_type/lives/weight";

    public static readonly SpawnTypeConfig Default = new(
        new Dictionary<Option<ExperimentGroup>, OneOf<SpawnType>> { [default] = Choice(1, 0) });

    /// <summary>
    /// Tokens is also the answer when the weighted choice yields nothing.
    /// </summary>
    public SpawnType Resolve(Option<ExperimentGroup> group) =>
        (choices.TryGetValue(group, out var choice) ? choice : choices[default]).Get().GetOrElse(SpawnType.Tokens);

    public static Validated<SpawnTypeConfig> Create(ItemBlueprint blueprint)
    {
        // Matching by prefix also finds weights that carry a group suffix. A blueprint with only
        // those doesn't get the default, and the plain weights are then read from it too.
        if (!blueprint.Attributes.Any(entry => entry.Key.Value.StartsWith(Tokens, StringComparison.Ordinal)
            || entry.Key.Value.StartsWith(Lives, StringComparison.Ordinal)))
        {
            return Validated.Success(Default);
        }

        return Protected.Result(protector =>
        {
            var choices = new Dictionary<Option<ExperimentGroup>, OneOf<SpawnType>> { [default] = Read("") };
            // One of the two weights is enough to give a group its own choice, and both are then
            // read for it.
            foreach (var group in Enum.GetValues<ExperimentGroup>().Where(group => IsSet($"{Tokens}_{group}") || IsSet($"{Lives}_{group}")))
                choices.Add(Option.Some(group), Read($"_{group}"));

            return new SpawnTypeConfig(choices);

            OneOf<SpawnType> Read(string suffix) => Choice(Weight(Tokens + suffix), Weight(Lives + suffix));

            int Weight(BundlePath path) => protector.Strip(Validate.ShouldHasIntAttr(blueprint, path));
        });

        bool IsSet(BundlePath path) => blueprint.Attributes.GetOptional(path).IsExists;
    }

    private static OneOf<SpawnType> Choice(int tokens, int lives)
    {
        var choice = new OneOf<SpawnType>();
        choice.Add(tokens, SpawnType.Tokens);
        choice.Add(lives, SpawnType.Lives);
        return choice;
    }
}
