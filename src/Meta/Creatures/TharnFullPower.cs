namespace Tharn.Meta;

/// <summary>How powerful a creature is, and what makes it so.</summary>
public readonly record struct TharnFullPower(int TharnBasePower, int ArmorsDetailsPower, int WeaponsDetailsPower, int AbilitiesPower)
{
    public int FullPower => TharnBasePower + ArmorsDetailsPower + WeaponsDetailsPower + AbilitiesPower;
}
