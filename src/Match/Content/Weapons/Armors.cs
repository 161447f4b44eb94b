using Engine;

namespace Tharn.Content;

/// <summary>What a creature wears: it brings the mesh, the skeleton and the hide.</summary>
public sealed class ArmorSettings : EquipmentSettings<ArmorUiSettings>, IDbElement, IItemUiDescription
{
    public int Id;

    [Authored]
    private string dbName = "";
    public ArmorRenderSettings? RenderSettings;

    public int DbId
    {
        get => Id;
        set => Id = value;
    }

    public string DbName
    {
        get => dbName;
        set => dbName = value;
    }

    public string CommonFbx => RenderSettings!.CommonFbx;

    public string CommonMaterial => RenderSettings!.CommonMaterial;

    public string LobbyMaterial => RenderSettings!.LobbyMaterial;

    string IItemUiDescription.DisplayName => UiSettings?.DisplayName ?? "";

    string IItemUiDescription.Description => UiSettings?.Description ?? "";

    IReadOnlyList<string> IItemUiDescription.Stats => UiSettings?.Stats ?? [];
}

public class ArmorRenderSettings : Asset
{
    /// <summary>The model file.</summary>
    public string CommonFbx = "";
    public string CommonMaterial = "";
    public string LobbyMaterial = "";

    /// <summary>A model with a mesh for each creature, worn over the skin.</summary>
    public string Piece = "";
}

public sealed class ArmorUiSettings : EquipmentUiSettings;

/// <summary>A module for a creature's armour.</summary>
public sealed class ArmorDetailSettings : DetailSettings<ArmorDetailUiSettings>
{
    public ArmorRenderSettings? RenderSettings;
}

public sealed class ArmorDetailUiSettings : EquipmentUiSettings;
