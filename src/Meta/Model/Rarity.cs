namespace Tharn.Meta.Model;

/// <summary>How rare an ability, a detail or a creature's shards are.</summary>
public enum Rarity
{
    Base = 0,
    Common = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
}

/// <summary>The colours of the gems that fit into a perk.</summary>
public enum PerkGemKind
{
    Red = 0,
    Green = 1,
    Blue = 2,
}
