/*
 * Gathers what the damage stages need to know, so that they need not look up the tables
 * themselves. The source is built first and can serve many hits; each target is then built with
 * that source, which decides whether it is marked. The row objects in both are live, but the
 * target's flags are fixed when it is built, so a further hit on the same creature needs a new
 * target context.
 */
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>What the stages find out about one hit.</summary>
public struct DamageContext(DamageType damageType)
{
    /// <summary>
    /// Fixed for the hit, while the fields below are filled in later. As this is a struct, a stage
    /// must receive it by reference for its findings to reach the next one.
    /// </summary>
    public readonly DamageType DamageType = damageType;
    public CriticalChanceRules? CriticalRules;
    public bool IsCritical;
}

/// <summary>Who hits: looked up once for all hits of a source.</summary>
public readonly struct DamageSourceContext
{
    public readonly uint Id;
    public readonly Avatar? Avatar;
    public readonly EffectModifiers? EffectMods;
    public readonly MarkOwner? Mark;
    public readonly DropTeamMark? MarkRules;
    public readonly Rage? Rage;
    public readonly DropTeamRage? RageRules;

    public DamageSourceContext(GameState gs, uint id)
    {
        var world = gs.WorldState;
        Id = id;
        Avatar = world.Avatar[id];
        EffectMods = world.EffectModifiers[id];
        Mark = world.MarkOwner[id];
        Rage = world.Rage[id];
        // Without an avatar there is no selected member to look up rules for, so MarkRules can be
        // null although Mark is not.
        if (Avatar is null) return;
        if (Mark is not null) MarkRules = gs.RuleBook.DropTeamMark[Avatar.SelectedDropTeamMemberId];
        if (Rage is not null) RageRules = gs.RuleBook.DropTeamRage[Avatar.SelectedDropTeamMemberId];
    }

    /// <summary>
    /// Asks the live row on each read, unlike the flags of the target.
    /// </summary>
    public bool IsMarkActive => Mark is { IsActive: true };

    public bool RageIsActive => Rage is { IsActive: true };
}

/// <summary>Who is hit, as it stood before the hit. Only creatures have more than health.</summary>
public readonly struct DamageTargetContext
{
    public readonly uint Id;
    public readonly Avatar? Avatar;
    public readonly Health? Health;
    public readonly EffectModifiers? EffectMods;
    public readonly bool IsMarked;
    public readonly Health? Armor;
    public readonly DropTeamArmor? ArmorRules;
    public readonly bool ArmorIsActive;
    public readonly Health? Carapace;
    public readonly bool CarapaceIsActive;
    public readonly Health? ForceProtection;
    public readonly bool ForceProtectionIsActive;
    public readonly LastDamage? ForceProtectionLastDamage;

    public DamageTargetContext(GameState gs, in DamageSourceContext source, uint id)
    {
        var world = gs.WorldState;
        Id = id;
        Avatar = world.Avatar[id];
        Health = world.Health[id];
        // For anything without an avatar, the fields below stay null or false.
        if (Avatar is null) return;

        EffectMods = world.EffectModifiers[id];
        IsMarked = source.IsMarkActive && source.Mark!.TargetId == id;
        Armor = world.Armor[id];
        if (Armor is not null)
        {
            ArmorRules = gs.RuleBook.DropTeamArmor[Avatar.SelectedDropTeamMemberId];
            // Armour works once health has come down to its floor: with armour 60, health 60
            // counts and health 80 does not.
            ArmorIsActive = Health is not null && Health.CurrentHealth <= Armor.CurrentHealth;
        }

        Carapace = world.Carapace[id];
        CarapaceIsActive = Carapace is { CurrentHealth: > 0 };
        ForceProtection = world.ForceProtection[id];
        // Leaves the constructor early, so lookups that do not concern force protection belong
        // above this line.
        if (ForceProtection is null) return;
        ForceProtectionIsActive = ForceProtection.CurrentHealth > 0;
        ForceProtectionLastDamage = world.ForceProtectionLastDamage[id];
    }

    public bool HasArmor => Armor is not null;
}
