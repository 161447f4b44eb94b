using Google.Protobuf;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Proto = Nexarch.Gateway.Protocol;
using Serializer = Nexarch.Serialization.Serializer;

namespace Nexarch.Gateway.Client.Serialization;

/// <summary>Domain objects to messages.</summary>
internal static class ToDtoConversions
{
    public static Proto.Bundle ToDto(this IReadonlyBundle bundle) =>
        new() { Data = UnsafeByteOperations.UnsafeWrap(Serializer.BundleToBytes(bundle)) };

    public static Proto.ProfileAttributes ToDto(this ProfileAttributes attributes) =>
        new() { Data = UnsafeByteOperations.UnsafeWrap(Serializer.ProfileAttributesToBytes(attributes)) };

    public static Proto.GameId ToDto(this GameId id) => new() { Value = id.Value };

    public static Proto.LobbyId ToDto(this LobbyId id) => new() { Value = id.Value };

    public static Proto.CatalogVersion ToDto(this CatalogVersion version) => new() { Value = version.Value };

    public static Proto.GetCatalogPartsRequest.Types.Part ToDto(this KnownCatalogPart part) =>
        new() { Id = new() { Value = part.Id.Value }, Version = part.Version.ToDto() };

    public static Proto.GameParticipant ToDto(this KeyValuePair<PlayerId, PlayerSnapshot> participant) => new()
    {
        Id = new() { Value = participant.Key.Value },
        Data = UnsafeByteOperations.UnsafeWrap(Serializer.PlayerToBytes(participant.Value)),
    };

    /// <summary>The backend finds the command's class by its full name and reads the text with it.</summary>
    public static Proto.Command ToDto(this ICommand command, IJsonSerializer serializer) =>
        new() { Custom = new() { TypeFullName = command.GetType().FullName, Json = serializer.Serialize(command) } };

    public static Proto.Factors ToDto(this Factors factors) => new()
    {
        InstallToken = factors.InstallToken.Map(it => new Proto.InstallToken { Value = it.Value }).GetOrElse(null),
        GoogleIdToken = factors.GoogleIdToken.Map(it => new Proto.GoogleIdToken { Value = it.Value }).GetOrElse(null),
        GoogleOAuthCode = factors.GoogleOAuthCode.Map(it => new Proto.GoogleOAuthCode { Value = it.Value }).GetOrElse(null),
        GameCenterAuthData = factors.GameCenterAuthData.Map(ToDto).GetOrElse(null),
    };

    private static Proto.GameCenterAuthData ToDto(GameCenterAuthData data) => new()
    {
        PublicKeyUrl = data.PublicKeyUrl,
        PlayerId = data.PlayerId,
        BundleId = data.BundleId,
        Timestamp = data.Timestamp,
        SaltBase64 = data.SaltBase64,
        SignatureBase64 = data.SignatureBase64,
    };
}
