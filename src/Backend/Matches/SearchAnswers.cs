using Backend.Players;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Nexarch.Common;
using Nexarch.Gateway.Protocol;

namespace Backend.Matches;

/// <summary>What somebody who searches is told: encoded Responses.</summary>
internal static class SearchAnswers
{
    /// <param name="patience">Whoever does not ask again within it has given up.</param>
    public static byte[] GoOn(TimeSpan patience) =>
        Succeed(new() { InProgress = new() { TimeTillExpiration = Duration.FromTimeSpan(patience) } });

    public static byte[] Refuse(NexarchException refusal) =>
        new Response { Error = ClientErrors.Describe(refusal, new() { FindGame = new() }) }.ToByteArray();

    /// <summary>The way into a match that can be joined.</summary>
    public static byte[] Tell(OpenGame game) => Succeed(game.Host.IsPlayer ? new() { LocalGameFound = game.Record!.ToLocalGame() } : new()
    {
        ServerGameFound = new()
        {
            GameId = new() { Value = game.Id },
            GameServer = new() { Host = game.Host.Host, Port = game.Host.Port },
            CatalogVersion = new() { Value = game.Record!.CatalogVersion.Value },
        },
    });

    private static byte[] Succeed(FindGameResponse found) => new Response { Success = new() { FindGame = found } }.ToByteArray();
}
