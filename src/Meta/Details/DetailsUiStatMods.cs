namespace Tharn.Meta;

/// <summary>What a detail adds to the numbers on its creature's card, each as a share of the creature's own number.</summary>
public sealed record DetailsUiStatMods(
    double HPMod, double FactionHPMod, double SpeedMod, double DPSMod, double FactionDmgMod, double RangeMod, double LivesMod)
{
    public static Validated<DetailsUiStatMods> CreateFrom(ItemBlueprint blueprint)
    {
        return Validated.From(
            Mod("hp"), Mod("faction_hp"), Mod("speed"), Mod("dps"), Mod("faction_damage"), Mod("range"), Mod("lives"),
            (hp, factionHp, speed, dps, factionDamage, range, lives) =>
                new DetailsUiStatMods(hp, factionHp, speed, dps, factionDamage, range, lives));

        Validated<double> Mod(string name) =>
            Validate.ShouldHasOptDoubleAttr(blueprint, $"ui/{name}_mod").Map(value => value.GetOrElse(0));
    }
}
