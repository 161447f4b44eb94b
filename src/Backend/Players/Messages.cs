using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure.Events;
using Nexarch.Sandbox;
using Proto = Nexarch.Gateway.Protocol;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Players;

/// <summary>What players are told, as messages.</summary>
internal static class Messages
{
    public static Proto.Player ToDto(this PlayerSnapshot player) => new() { Data = Wrap(Serializer.PlayerToBytes(player)) };

    public static Proto.PlayerDataVersion ToDto(this PlayerDataVersion version) => new() { Value = version.Value };

    public static Proto.Events ToDto(this IReadOnlyCollection<EventEnvelope> events) =>
        new() { Data = Wrap(Serializer.EventsToBytes(events)) };

    public static Proto.Bundle ToDto(this IReadonlyBundle bundle) => new() { Data = Wrap(Serializer.BundleToBytes(bundle)) };

    public static Timestamp ToDto(this DateTime time) => Timestamp.FromDateTime(DateTime.SpecifyKind(time, DateTimeKind.Utc));

    private static ByteString Wrap(byte[] bytes) => UnsafeByteOperations.UnsafeWrap(bytes);
}
