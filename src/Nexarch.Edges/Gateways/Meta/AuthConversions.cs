using Nexarch.Common;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using static Nexarch.Gateways.Envelopes;
using FactorType = Nexarch.Gateway.Protocol.FactorRefs.Types.FactorType;
using Proto = Nexarch.Gateway.Protocol;

namespace Nexarch.Gateway.Client.Serialization;

/// <summary>Reads the answer to a sign-in, which names factors only by their kind.</summary>
internal static class AuthConversions
{
    public static IAuthResult ToModel(this Proto.AuthResponse? response, Factors sent) => Required(response).ResultCase switch
    {
        Proto.AuthResponse.ResultOneofCase.Authenticated => ToModel(response!.Authenticated, sent),
        Proto.AuthResponse.ResultOneofCase.Ambiguous =>
            new AuthResult.Ambiguous(response!.Ambiguous.Options.Select(option => new AuthResult.Player(
                option.Id.ToModel(), option.Snapshot.ToModel(), option.Used.Of(sent), ToModel(option.Unused)))),
        Proto.AuthResponse.ResultOneofCase.BadFactors =>
            new AuthResult.BadFactors(response!.BadFactors.Invalid.Of(sent), response.BadFactors.Expired.Of(sent)),
        _ => throw new ArgumentException($"Unsupported response (response={response})"),
    };

    private static AuthResult.Authenticated ToModel(Proto.AuthResponse.Types.Authenticated dto, Factors sent)
    {
        var transaction = dto.Transaction ?? throw new NexarchException(
            "New version of nexarch should be deployed on gateway and player services to support the Transaction field.");
        return new(
            dto.Id.ToModel(),
            dto.SnapshotVersion.ToModel(),
            dto.Snapshot.ToModel(),
            transaction.ToModel(),
            dto.Used.Of(sent),
            ToModel(dto.Unused));
    }

    private static Factors Of(this Proto.FactorRefs? references, Factors sent)
    {
        var factors = new Factors();
        foreach (var type in Required(references).Types_)
        {
            switch (type)
            {
                case FactorType.InstallToken:
                    factors.InstallToken = sent.InstallToken;
                    break;
                case FactorType.GoogleIdToken:
                    factors.GoogleIdToken = sent.GoogleIdToken;
                    factors.GoogleOAuthCode = sent.GoogleOAuthCode;
                    break;
                case FactorType.GameCenterAuthData:
                    factors.GameCenterAuthData = sent.GameCenterAuthData;
                    break;
                default:
                    throw new ArgumentException($"Unsupported factor type: {type}");
            }
        }

        return factors;
    }

    private static BoundFactors ToModel(Proto.BoundFactors? dto) => new(
        Required(dto).InstallToken is { } token ? Option.Some(new InstallToken(token.Value)) : default, dto!.GoogleId, dto.GameCenterId);
}
