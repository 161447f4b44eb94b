using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Game;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>For developers who doubt what the backend has stored of a match.</summary>
public static class GameResultCheck
{
    /// <summary>Logs an error for each player whose kills, deaths and assists are not those of the match's last state.</summary>
    public static void ValidateGameResults(GameResult? gameResult, GameState gs, string gameId)
    {
        if (gameResult is not { Participants.Count: > 0 }) return;
        foreach (var (id, client) in gs.WorldState.Client)
        {
            var player = $"player '{client.Name}:{client.AccountId}'";
            var participant = gameResult.Participants.FirstOrDefault(candidate => candidate.Id.Value == client.AccountId);
            if (participant is not { Scoreline.Data: { IsEmpty: false } data })
            {
                Log.Error($"Game results for {player} are missing from meta response! GameId: {gameId}.");
                continue;
            }

            var (kills, deaths, assists) = (data.GetInt("kills", -1), data.GetInt("deaths", -1), data.GetInt("assists", -1));
            var deeds = gs.WorldState.AvatarStatistic[id];
            var (stored, played) = ($"{kills}/{deaths}/{assists}", $"{deeds?.Kills ?? 0}/{deeds?.Deaths ?? 0}/{deeds?.Assist ?? 0}");
            if (kills < 0 || deaths < 0 || assists < 0) Log.Error($"Game results for {player} do not contain KDA info! GameId: {gameId}.");
            else if (stored != played)
                Log.Error($"KDA mismatch for {player}! GameId: {gameId}.\nKDA from meta: {stored}. KDA from game server: {played}.");
        }
    }
}
