namespace Tharn.Meta;

/// <summary>The numbers on a creature's card. A match has numbers of its own.</summary>
public sealed record TharnStats(int HP, int FactionHP, double Speed, int DPS, int FactionDmg, int Range)
{
    public static Validated<TharnStats> CreateFrom(ItemBlueprint blueprint) => Validated.From(
        Validate.ShouldHasIntAttr(blueprint, "stats/HP"),
        Validate.ShouldHasIntAttr(blueprint, "stats/FACTION_HP"),
        Validate.ShouldHasDoubleAttr(blueprint, "stats/SPEED"),
        Validate.ShouldHasIntAttr(blueprint, "stats/DPS"),
        Validate.ShouldHasIntAttr(blueprint, "stats/FACTION_DMG"),
        Validate.ShouldHasIntAttr(blueprint, "stats/RANGE"),
        (hp, factionHp, speed, dps, factionDamage, range) => new TharnStats(hp, factionHp, speed, dps, factionDamage, range));
}
