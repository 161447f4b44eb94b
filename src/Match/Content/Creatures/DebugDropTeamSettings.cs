using Tharn.Meta;
using AbilityType = Tharn.Common.AbilityType;

namespace Tharn.Content;

/// <summary>A creature that players bring into matches which no backend arranged.</summary>
public sealed class DebugDropTeamSettings
{
    public int TharnId;
    public int ArmorId;
    public AbilityType[] Abilities = [];
    public DebugPerkSettings[] Perks = [];
    public DebugDetailSettings[] WeaponDetails = [];
    public DebugDetailSettings[] ArmorDetails = [];

    /// <summary>Every number is the default of its key.</summary>
    public bool IgnoreCatalogParameters;
}

public struct DebugPerkSettings
{
    public int PerkDbId;
    public bool HasGem;
    public PerkGemKind Gem;
}

public struct DebugDetailSettings
{
    public bool IgnoreCatalogParameters;
    public int SlotId;
    public int DbId;
}
