using Google.Protobuf;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Infrastructure.Events;
using Nexarch.Protocol;

namespace Nexarch.Serialization;

/// <summary>
/// Turns domain objects into the bytes that are stored and sent, and back. The bytes are one encoded message and nothing else; whoever
/// compresses or frames them does so outside.
/// </summary>
public static class Serializer
{
    public static byte[] BundleToBytes(IReadonlyBundle bundle) => bundle.ToDto().ToByteArray();

    public static IReadonlyBundle BundleFromBytes(byte[] bytes) => Proto.Bundle.Parser.ParseFrom(bytes).ToModel();

    public static byte[] EventsToBytes(IReadOnlyCollection<EventEnvelope> events) => events.ToDto().ToByteArray();

    /// <summary>Events that happen at the time of their transaction do not carry it: it is kept beside them.</summary>
    public static IReadOnlyList<EventEnvelope> EventsFromBytes(byte[] bytes, DateTime transactionTime) =>
        Proto.EventsBatch.Parser.ParseFrom(bytes).ToModel(transactionTime);

    public static byte[] PlayerToBytes(PlayerSnapshot player) => player.ToDto().ToByteArray();

    public static PlayerSnapshot PlayerFromBytes(byte[] bytes) => Proto.Player.Parser.ParseFrom(bytes).ToModel();

    public static byte[] CatalogToBytes(ICatalogData catalog) => catalog.ToDto().ToByteArray();

    public static ICatalogData CatalogFromBytes(byte[] bytes) => Proto.CatalogData.Parser.ParseFrom(bytes).ToModel();

    public static byte[] ProfileAttributesToBytes(ProfileAttributes attributes) => attributes.ToDto().ToByteArray();

    public static ProfileAttributes ProfileAttributesFromBytes(byte[] bytes) => Proto.ProfileAttributes.Parser.ParseFrom(bytes).ToModel();

    public static byte[] SquadSnapshotToBytes(SquadSnapshot squad) => squad.ToDto().ToByteArray();

    public static SquadSnapshot SquadSnapshotFromBytes(byte[] bytes) => Proto.SquadSnapshot.Parser.ParseFrom(bytes).ToModel();

    public static byte[] SquadEventsToBytes(IReadOnlyCollection<ISquadEvent> events) => events.ToDto().ToByteArray();

    public static IReadOnlyList<ISquadEvent> SquadEventsFromBytes(byte[] bytes) => Proto.SquadEventsBatch.Parser.ParseFrom(bytes).ToModel();
}
