/*
 * Holds what is authored for a creature family: its identity and mechanic in one asset, and the
 * texts, icons and links to opposing families in another that the first refers to.
 */
using Engine;
using Tharn.Settings.FactionMechanic;

namespace Tharn.Content;

public enum FactionType
{
    /// <summary>
    /// Being zero, this is what a Faction field holds until content sets it.
    /// </summary>
    Default = 0,
    Red = 1,
    Green = 2,
    Blue = 3,
}

/// <summary>A family of creatures that share a mechanic; each is strong against one other family and weak against the third.</summary>
public sealed class FactionSettings : Asset
{
    /// <summary>
    /// Starts as true, so an asset without a faction has to say so; leaving Faction at Default
    /// doesn't change this flag.
    /// </summary>
    public bool HasFaction = true;
    [Names(Named.Text)] public string FactionName = "";
    public FactionType Faction;
    public Sprite? SmallIcon;
    public FactionMechanicSettings? LogicSettings;
    public FactionUiSettings? UiSettings;
}

public sealed class FactionUiSettings : Asset
{
    [Names(Named.Text)] public string Features = "";
    public Sprite? AttackIcon;
    [Names(Named.Text)] public string AttackName = "";
    [Names(Named.Text)] public string AttackDescription = "";
    [Names(Named.Text)] public string AttackTooltipName = "";
    [Names(Named.Text)] public string AttackParam = "";
    public Sprite? DefenceIcon;
    [Names(Named.Text)] public string DefenceName = "";
    [Names(Named.Text)] public string DefenceDescription = "";
    [Names(Named.Text)] public string DefenceTooltipName = "";
    [Names(Named.Text)] public string DefenceParam = "";
    [Names(Named.Text)] public string Vulnerability = "";
    /// <summary>
    /// Links to a whole faction asset, as EfficacyFaction does, so the links can run in a circle
    /// and code that follows them needs a stopping point.
    /// </summary>
    public FactionSettings? VulnerabilityFaction;
    [Names(Named.Text)] public string Efficacy = "";
    public FactionSettings? EfficacyFaction;
    [Names(Named.Text)] public string StrongVs = "";
    [Names(Named.Text)] public string WeakVs = "";
}
