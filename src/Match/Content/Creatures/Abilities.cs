using Engine;
using Tharn.Meta;
using Tharn.Sim.Rules;
using AbilityType = Tharn.Common.AbilityType;

namespace Tharn.Content;

public sealed class TharnAbilitySettings : IDbElement, IItemUiDescription
{
    public int Id;
    public string Name = "";
    public AbilitySettings? LogicSettings;
    public AbilityUiSettings? UiSettings;

    public AbilityType Type => LogicSettings!.Type;

    public AbilitySettings? Logic => LogicSettings;

    public AbilityUiSettings? Ui => UiSettings;

    int IDbElement.DbId
    {
        get => Id;
        set => Id = value;
    }

    string IDbElement.DbName
    {
        get => Name;
        set => Name = value;
    }

    string IItemUiDescription.DisplayName => UiSettings!.Name;

    string IItemUiDescription.Description => UiSettings!.Description;

    IReadOnlyList<string> IItemUiDescription.Stats => UiSettings!.Parameters;
}

public sealed class AbilityUiSettings : Asset
{
    public Sprite? Icon;
    [Names(Named.Text)] public new string Name = "";
    [Names(Named.Text)] public string Description = "";
    [Names(Named.Text)] public string[] Parameters = [];
}

public sealed class PerkSettings : IDbElement, IItemUiDescription
{
    public int Id;
    public string Name = "";
    public PerkLogicSettings? LogicSettings;
    public PerkUiSettings? UiSettings;

    public GemSettings? Main => LogicSettings!.Main;

    public GemSettings? RedGem => LogicSettings!.RedGem;

    public GemSettings? GreenGem => LogicSettings!.GreenGem;

    public GemSettings? BlueGem => LogicSettings!.BlueGem;

    public Sprite? Icon => UiSettings!.Icon;

    public string Description => UiSettings!.Description;

    int IDbElement.DbId
    {
        get => Id;
        set => Id = value;
    }

    string IDbElement.DbName
    {
        get => Name;
        set => Name = value;
    }

    string IItemUiDescription.DisplayName => UiSettings!.Name;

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

/// <summary>A thing that an ability puts into the world.</summary>
public sealed class SummonSettings : IDbElement
{
    public int Id;
    public string Name = "";
    public SummonLogicSettings LogicSettings = new();

    public SummonType Type => LogicSettings.Type;

    public string PhysicsPrefabName => LogicSettings.PhysicsPrefabName;

    public string RenderPrefabName => LogicSettings.RenderPrefabName;

    int IDbElement.DbId
    {
        get => Id;
        set => Id = value;
    }

    string IDbElement.DbName
    {
        get => Name;
        set => Name = value;
    }
}

public sealed class SummonLogicSettings : Asset
{
    public SummonType Type;
    public string PhysicsPrefabName = "";
    public string RenderPrefabName = "";
}

public sealed class LeagueSettings : IDbElement
{
    public int Id;
    public string Name = "";

    /// <summary>The league's id in the catalog; no database is built over a league without one.</summary>
    public string MetaId = null!;
    public Sprite? BigIcon;
    public Sprite? SmallIcon;
    public Sprite? SquadIcon;
    [Names(Named.Text)] public string LeagueName = "";

    /// <summary>Which of the league window's styles it has.</summary>
    public int LeaguePopupGradColor;

    int IDbElement.DbId
    {
        get => Id;
        set => Id = value;
    }

    string IDbElement.DbName
    {
        get => Name;
        set => Name = value;
    }
}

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
