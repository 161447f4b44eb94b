/*
 * Puts a perk's gem effects and its presentation behind one database element that forwards to both
 * halves.
 */
using Engine;
using Tharn.Sim.Rules;

namespace Tharn.Content;

public sealed class PerkSettings : DbElement, IItemUiDescription
{
    public PerkLogicSettings? LogicSettings;
    public PerkUiSettings? UiSettings;

    /// <summary>
    /// Throws without LogicSettings, but a gem left unset there comes back as null; the three
    /// colours behave alike.
    /// </summary>
    public GemSettings? Main => LogicSettings!.Main;

    public GemSettings? RedGem => LogicSettings!.RedGem;

    public GemSettings? GreenGem => LogicSettings!.GreenGem;

    public GemSettings? BlueGem => LogicSettings!.BlueGem;

    public Sprite? Icon => UiSettings!.Icon;

    public string Description => UiSettings!.Description;

    string IItemUiDescription.DisplayName => UiSettings!.Name;

    /// <summary>
    /// The stats come from the main gem, not from the UI half, so describing a perk in full needs
    /// LogicSettings, its Main and UiSettings all set.
    /// </summary>
    IReadOnlyList<string> IItemUiDescription.Stats => Main!.Stats;
}

/// <summary>What the perk does by itself, and what a gem of each colour in it does.</summary>
public sealed class PerkLogicSettings : Asset
{
    public GemSettings? Main;
    public GemSettings? RedGem;
    public GemSettings? GreenGem;
    public GemSettings? BlueGem;
}

public sealed class PerkUiSettings : Asset
{
    public Sprite? Icon;
    [Names(Named.Text)] public new string Name = "";
    [Names(Named.Text)] public string Description = "";
}
