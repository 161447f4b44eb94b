namespace Tharn.Common.WorldState;

/// <summary>
/// Two small numbers in one: bits 0 and 1 say what boosted the damage, bits 2 and 3 which extra pool stood against it. The weak
/// and strong names are the pairs that the damage numbers show.
/// </summary>
public enum DamageFlags
{
    None = 0,
    Critical = 1,
    Rage = 2,
    Mark = 3,
    Armor = 4,
    Carapace = 8,
    ForceProtection = 12,
    WeakCritical = Carapace | Critical,
    WeakRage = ForceProtection | Rage,
    WeakMark = Armor | Mark,
    StrongCritical = ForceProtection | Critical,
    StrongRage = Armor | Rage,
    StrongMark = Carapace | Mark,
}

public enum HealType
{
    None = 0,
    Environment = 1,
    Ability = 2,
    Perk = 3,
}
