namespace Tharn.Meta;

/// <summary>A condition on which a detail can be equipped.</summary>
public interface IEquipStrategy
{
    bool IsCanBeEquippedOn(Tharn tharn, TharnPlayer player);
}

/// <summary>Something that a creature can carry if all conditions hold.</summary>
public interface IEquippable
{
    IReadOnlyCollection<IEquipStrategy> EquipStrategies { get; }
}

/// <summary>The player's account must have reached a level.</summary>
public sealed record PlayerLevelEquipStrategy(RequiredPlayerLevel RequiredPlayerLevel) : IEquipStrategy
{
    public bool IsCanBeEquippedOn(Tharn tharn, TharnPlayer player) => RequiredPlayerLevel.IsReachedBy(player);
}

/// <summary>The creature must have reached a level.</summary>
public sealed record TharnLevelEquipStrategy(int RequiredTharnLevel) : IEquipStrategy
{
    public bool IsCanBeEquippedOn(Tharn tharn, TharnPlayer player) => tharn.Level >= RequiredTharnLevel;
}

/// <summary>Reads from a blueprint on which conditions it can be equipped.</summary>
public static class EquipStrategies
{
    public static IReadOnlyCollection<IEquipStrategy> Collect(ItemBlueprint blueprint)
    {
        var strategies = new List<IEquipStrategy>();
        var requiredPlayerLevel = RequiredPlayerLevel.From(blueprint.Attributes);
        if (!requiredPlayerLevel.IsEmpty) strategies.Add(new PlayerLevelEquipStrategy(requiredPlayerLevel));

        blueprint.Attributes.GetIntOptional(UnlockStrategies.RequiredTharnLevelAttr)
            .Just(level => strategies.Add(new TharnLevelEquipStrategy(level)));
        return strategies;
    }

    public static bool IsCanBeEquippedOn(this IEquippable equippable, Tharn tharn, TharnPlayer player) =>
        equippable.EquipStrategies.All(strategy => strategy.IsCanBeEquippedOn(tharn, player));
}
