/*
 * Describes a summon by its type and two template names, kept in a logic asset that the database
 * element forwards to.
 */
using Engine;

namespace Tharn.Content;

/// <summary>A thing that an ability puts into the world.</summary>
public sealed class SummonSettings : DbElement
{
    /// <summary>
    /// Never starts as null, so an unset summon answers with empty names instead of throwing.
    /// </summary>
    public SummonLogicSettings LogicSettings = new();

    public SummonType Type => LogicSettings.Type;

    public string PhysicsPrefabName => LogicSettings.PhysicsPrefabName;

    public string RenderPrefabName => LogicSettings.RenderPrefabName;
}

public sealed class SummonLogicSettings : Asset
{
    public SummonType Type;
    public string PhysicsPrefabName = "";
    public string RenderPrefabName = "";
}
