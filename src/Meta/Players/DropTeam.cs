namespace Tharn.Meta.Players;

using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Players;
using global::Tharn.Meta.Model;

/// <summary>The creatures that a player takes into a match, each in a numbered slot.</summary>
public sealed class DropTeam(PlayerSnapshot player, TharnCatalog catalog)
{
    public const int MaxSlotsCount = 5;

    /// <summary>In the order of their slots.</summary>
    public IEnumerable<OwnedTharn> FindAllInstalledTharn() =>
        from description in catalog.Raw.FindItemBlueprints("slot")
        join slot in player.Inventory.Items on description.Id equals slot.BlueprintId
        from installed in slot.Attributes.GetIntOptional("tharn_id")
        join item in player.Inventory.Items on installed equals item.Id.Value
        from blueprint in catalog.Tharns.Find(item.BlueprintId)
        orderby description.Attributes["number"].AsInt()
        select new OwnedTharn(item, blueprint, player.Experiments);
}
