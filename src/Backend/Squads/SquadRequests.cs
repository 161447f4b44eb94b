using Backend.Players;
using Google.Protobuf;
using Nexarch.Common;
using Case = Nexarch.Gateway.Protocol.Request.PayloadOneofCase;

namespace Backend.Squads;

/// <summary>Leads a player's requests about squads to the squad that they mean.</summary>
internal static class SquadRequests
{
    private const int MaxTries = 20;

    public static bool Includes(Request request) => request.PayloadCase is Case.CreateAndJoinSquad || FindId(request) is not null;

    public static bool IsJoining(Request request) => request.PayloadCase is Case.CreateAndJoinSquad or Case.JoinSquad;

    public static async Task<byte[]> Ask(IGrainFactory grains, string playerId, Request request, SquadPlayer? player, Func<string> newId)
    {
        if (FindId(request) is { } id)
        {
            return await grains.GetGrain<ISquadGrain>(ClientLimits.Id(id).ToLowerInvariant())
                .Answer(playerId, request.ToByteArray(), player);
        }

        var lobby = ClientLimits.Id(request.CreateAndJoinSquad.LobbyId);
        for (var tries = 0; tries < MaxTries; tries++)
        {
            var squad = grains.GetGrain<ISquadGrain>(newId());
            if (await squad.Create(playerId, lobby)) return await squad.Answer(playerId, request.ToByteArray(), player);
        }

        throw new NexarchException("There are too many squads.");
    }

    /// <summary>Null for a squad that is yet to be.</summary>
    public static string? FindId(Request request) => request.PayloadCase switch
    {
        Case.JoinSquad => request.JoinSquad.SquadId,
        Case.GetSquad => request.GetSquad.SquadId,
        Case.LeaveSquad => request.LeaveSquad.SquadId,
        Case.CreateSquadMatchmakingTicket => request.CreateSquadMatchmakingTicket.SquadId,
        Case.GetSquadEvents => request.GetSquadEvents.SquadId,
        _ => null,
    };
}
