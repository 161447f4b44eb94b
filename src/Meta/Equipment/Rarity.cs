namespace Tharn.Meta;

/// <summary>How rare something is that players collect.</summary>
public enum Rarity { Base, Common, Rare, Epic, Legendary }
