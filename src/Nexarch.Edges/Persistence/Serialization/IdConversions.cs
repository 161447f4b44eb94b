/*
 * Wraps domain ids in small protobuf messages of their own and unwraps them again. The overload is
 * chosen by the static type of the argument, and the event, player and squad conversions build on
 * these methods. Reading accepts null because an unset message field is null; nearly all overloads
 * pass it to Required, so a missing id is not taken for a default one.
 */
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.StackableItems;

namespace Nexarch.Serialization;

// Numbers of enumerations cross unchanged, also where both sides name them differently.

internal static partial class ToDtoConversions
{
    public static Proto.ItemId ToDto(this ItemId id) => new() { Value = id.Value };

    public static Proto.ItemBlueprintId ToDto(this ItemBlueprintId id) => new() { Value = id.Value };

    /// <summary>
    /// A currency is identified by its name, which therefore has to stay the same for as long as
    /// stored data mentions it.
    /// </summary>
    public static Proto.Currency ToDto(this Currency currency) => new() { Value = currency.Name };

    public static Proto.ExperimentId ToDto(this ExperimentId id) => new() { Value = id.Value };

    public static Proto.TaskId ToDto(this TaskId id) => new() { Value = id.Value };

    public static Proto.LootBoxId ToDto(this LootBoxId id) => new() { Value = id.Value };

    public static Proto.LootBoxInstanceId ToDto(this LootBoxInstanceId id) => new() { Value = id.Value };

    public static Proto.StackableItemId ToDto(this StackableItemId id) => new() { Value = id.Value };

    public static Proto.CatalogVersion ToDto(this CatalogVersion version) => new() { Value = version.Value };

    /// <summary>
    /// A push token is identified by the service and the token of the device together, so both are
    /// written.
    /// </summary>
    public static Proto.PushTokenId ToDto(this PushTokenId id) =>
        new() { ServiceType = (Proto.PushServiceType)id.PushServiceType, DeviceRegistrationToken = id.DeviceRegistrationToken };
}

internal static partial class ToModelConversions
{
    public static ItemId ToModel(this Proto.ItemId? dto) => ItemId.ValueOf(Required(dto).Value);

    public static ItemBlueprintId ToModel(this Proto.ItemBlueprintId? dto) => ItemBlueprintId.Unsafe(Required(dto).Value);

    public static Currency ToModel(this Proto.Currency? dto) => Currency.ValueOf(Required(dto).Value);

    public static ExperimentId ToModel(this Proto.ExperimentId? dto) => new(Required(dto).Value);

    public static TaskId ToModel(this Proto.TaskId? dto) => TaskId.ValueOf(Required(dto).Value);

    public static LootBoxId ToModel(this Proto.LootBoxId? dto) => LootBoxId.ValueOf(Required(dto).Value);

    /// <summary>
    /// The one id here that may be missing: absence reads as Zero, so a loot box event without an
    /// instance id can still be loaded.
    /// </summary>
    public static LootBoxInstanceId ToModel(this Proto.LootBoxInstanceId? dto) =>
        dto is null ? LootBoxInstanceId.Zero : LootBoxInstanceId.ValueOf(dto.Value);

    public static StackableItemId ToModel(this Proto.StackableItemId? dto) => StackableItemId.ValueOf(Required(dto).Value);

    public static CatalogVersion ToModel(this Proto.CatalogVersion? dto) => CatalogVersion.ValueOf(Required(dto).Value);

    /// <summary>
    /// Arguments are evaluated from left to right, so Required has seen dto before dto! is used.
    /// Swapping the two would bypass that check.
    /// </summary>
    public static PushTokenId ToModel(this Proto.PushTokenId? dto) =>
        new((PushTokenType)Required(dto).ServiceType, dto!.DeviceRegistrationToken);
}
