// Shapes of quests, chests, leagues and results. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

public sealed record BotBehaviourStrategy;

public static class BotBehaviourStrategies
{
    public static Validated<IReadOnlyDictionary<string, BotBehaviourStrategy>> LoadFrom(ICatalog catalog) => throw Open.Shape;
}
