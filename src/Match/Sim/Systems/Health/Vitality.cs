using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>How hurt somebody is, whatever his faction.</summary>
public static class Vitality
{
    /// <summary>
    /// What is left of how much. Health that a creature with a carapace loses becomes room in the carapace, and its maximum sinks along:
    /// only both together tell.
    /// </summary>
    public static (float Left, float Full) Of(TableSet world, uint id)
    {
        if (world.Health[id] is not { } health) return default;
        return world.Carapace[id] is { } carapace
            ? (health.CurrentHealth + carapace.CurrentHealth, health.MaxHealth + carapace.MaxHealth)
            : (health.CurrentHealth, health.MaxHealth);
    }
}
