/*
 * Builds small lenses, each one step deep into a snapshot, and composes them into lenses that
 * reach from a whole player to a single attribute. Setting copies each level on the way, so the
 * player passed in stays as it was and the caller must go on with the returned one. The composed
 * lenses have the type that PersonalDataEntry takes as its property.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Profiles;

namespace Nexarch.Domain.Immutable;

/// <summary>Lenses onto parts of a stored player: they read a part, or make a new snapshot with that part replaced.</summary>
public static class Player
{
    public static readonly Lens<PlayerSnapshot, ProfileSnapshot> Profile =
        new(player => player.Profile, (player, profile) => player with { Profile = profile });

    public static readonly Lens<ProfileSnapshot, IReadonlyBundle> ProfileAttributes =
        new(profile => profile.Attributes, (profile, attributes) => profile with { Attributes = attributes });

    public static readonly Lens<PlayerSnapshot, InventorySnapshot> Inventory =
        new(player => player.Inventory, (player, inventory) => player with { Inventory = inventory });

    public static readonly Lens<ItemSnapshot, IReadonlyBundle> ItemAttributes =
        new(item => item.Attributes, (item, attributes) => item with { Attributes = attributes });

    /// <summary>Setting an item moves it to the end of the list, or adds it.</summary>
    public static Lens<InventorySnapshot, ItemSnapshot> Item(ItemId id) => new(
        inventory => inventory.Items.Single(item => item.Id == id),
        (inventory, item) => new InventorySnapshot(
            inventory.LastRegisteredItemId, inventory.Items.Where(other => other.Id != id).Append(item), inventory.StackableItems));

    /// <summary>Setting nothing removes the attribute.</summary>
    public static Lens<IReadonlyBundle, Option<BundleValue>> Attribute(BundlePath path) => new(
        bundle => bundle.GetOptional(path),
        (bundle, value) =>
        {
            // Removing first makes one route serve all cases: a new path is added, a known one
            // replaced, and without a value the entry simply stays away. Without the removal, Add
            // would meet the old key.
            var entries = bundle.ToDictionary();
            entries.Remove(path);
            value.Just(held => entries.Add(path, held));
            return new ReadonlyBundle(entries, copyOnWrite: false);
        });

    public static Lens<PlayerSnapshot, Option<BundleValue>> PlayerProfileAttribute(BundlePath attribute) =>
        Lens.Compose(Lens.Compose(Profile, ProfileAttributes), Attribute(attribute));

    /// <summary>
    /// The item is found with Single, so an id that is missing from Items, or there twice, throws
    /// on reading and on setting alike. Setting an attribute also moves its item to the end of
    /// Items.
    /// </summary>
    public static Lens<PlayerSnapshot, Option<BundleValue>> PlayerItemAttribute(ItemId id, BundlePath attribute) =>
        Lens.Compose(Lens.Compose(Lens.Compose(Inventory, Item(id)), ItemAttributes), Attribute(attribute));
}
