/*
 * Brings health, armour, force protection and carapace back into their ranges while the match is
 * in progress, so that other code may change the values freely beforehand. Armour and carapace
 * also write to the creature's Health, which must exist for each of their entries.
 */
namespace Tharn.Sim.Systems;

public sealed class HealthClampSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        // Math.Clamp throws if MaxHealth is below 0.
        foreach (var health in gs.WorldState.Health.Values) health.CurrentHealth = Math.Clamp(health.CurrentHealth, 0, health.MaxHealth);
    }
}

/// <summary>Armour is a floor under the health: while some is left, the creature cannot fall below it.</summary>
public sealed class ArmorClampSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (id, armor) in gs.WorldState.Armor)
        {
            var health = gs.WorldState.Health[id]!;
            // Armour is also limited by the health's maximum, so the floor cannot lift health
            // above it: health 40 with armour 60 becomes 60.
            armor.CurrentHealth = Math.Clamp(armor.CurrentHealth, 0, MathF.Min(armor.MaxHealth, health.MaxHealth));
            health.CurrentHealth = MathF.Max(health.CurrentHealth, armor.CurrentHealth);
        }
    }
}

public sealed class ForceProtectionClampSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var pool in gs.WorldState.ForceProtection.Values) pool.CurrentHealth = Math.Clamp(pool.CurrentHealth, 0, pool.MaxHealth);
    }
}

/// <summary>Health that a creature with a carapace loses becomes room in its carapace, for good.</summary>
public sealed class CarapaceClampSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (id, carapace) in gs.WorldState.Carapace)
        {
            var health = gs.WorldState.Health[id]!;
            // With health 70 of 100 and a carapace maximum of 50, 30 are missing: the maxima
            // become 70 and 80. Health must not be below 0 here, or its maximum would become
            // negative.
            var missing = health.MaxHealth - health.CurrentHealth;
            if (missing > 0)
            {
                health.MaxHealth -= missing;
                carapace.MaxHealth += missing;
            }

            carapace.CurrentHealth = Math.Clamp(carapace.CurrentHealth, 0, carapace.MaxHealth);
        }
    }
}
