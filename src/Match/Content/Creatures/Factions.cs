using Engine;
using Tharn.Settings.FactionMechanic;

namespace Tharn.Content;

public enum FactionType
{
    Default = 0,
    Red = 1,
    Green = 2,
    Blue = 3,
}

/// <summary>A family of creatures that share a mechanic; each is strong against one other family and weak against the third.</summary>
public sealed class FactionSettings : Asset
{
    public bool HasFaction = true;
    public string FactionName = "";
    public FactionType Faction;
    public Sprite? SmallIcon;
    public FactionMechanicSettings? LogicSettings;
    public FactionUiSettings? UiSettings;
}

public sealed class FactionUiSettings : Asset
{
    public string Features = "";
    public Sprite? AttackIcon;
    public string AttackName = "";
    public string AttackDescription = "";
    public string AttackTooltipName = "";
    public string AttackParam = "";
    public Sprite? DefenceIcon;
    public string DefenceName = "";
    public string DefenceDescription = "";
    public string DefenceTooltipName = "";
    public string DefenceParam = "";
    public string Vulnerability = "";
    public FactionSettings? VulnerabilityFaction;
    public string Efficacy = "";
    public FactionSettings? EfficacyFaction;
    public string StrongVs = "";
    public string WeakVs = "";
}
