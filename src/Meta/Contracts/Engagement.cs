// Shapes of quests, chests, leagues and results. Whoever builds a type for real deletes its shape here.
namespace Tharn.Meta;

public sealed record BotBehaviourStrategy;

public static class BotBehaviourStrategies
{
    public static Validated<IReadOnlyDictionary<string, BotBehaviourStrategy>> LoadFrom(ICatalog catalog) =>
        Validated<IReadOnlyDictionary<string, BotBehaviourStrategy>>.Success(new Dictionary<string, BotBehaviourStrategy>());
}
