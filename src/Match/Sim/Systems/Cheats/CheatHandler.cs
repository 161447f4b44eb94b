using Tharn.Common.Logger;

namespace Tharn.Sim.Systems;

public enum CheatKillCommandType
{
    Self = 0,
    SingleAlly = 1,
    SingleEnemy = 2,
    Allies = 3,
    Enemies = 4,
    Total = 5,
}

/// <summary>What the match's bots ask before they act.</summary>
public interface IBotValues
{
    bool BotsAreActive { get; }
}

/// <summary>Developer commands on a running match. Call them between ticks, on the thread that drives the match.</summary>
public interface ICheatHandler : IBotValues
{
    void SetBotActive(bool isActive);
    void Kill(uint clientId, CheatKillCommandType type);
    void SetTokens(uint clientId, uint quantity);
    void ApplyHaste(uint clientId);

    /// <summary>Also for what no client plays: whatever has a place can be moved.</summary>
    void ApplySpawnTeleport(uint clientId, int spawnIndex);
    void ApplyGameEnd(uint winnerTeamId);
}

public sealed class CheatHandler(GameState gs) : ICheatHandler
{
    public bool BotsAreActive { get; private set; } = true;

    public void SetBotActive(bool isActive) => BotsAreActive = isActive;

    public void Kill(uint clientId, CheatKillCommandType type)
    {
        if (!IsClient(clientId)) return;
        var victims = new List<uint>();
        foreach (var id in gs.WorldState.Client.Ids)
        {
            if (gs.WorldState.Avatar[id] is null || gs.WorldState.CTransform[id] is null) continue;
            var isChosen = type switch
            {
                CheatKillCommandType.Self => id == clientId,
                CheatKillCommandType.SingleAlly or CheatKillCommandType.Allies =>
                    id != clientId && !AvatarHelpers.AreTeamsDifferent(gs, clientId, id),
                CheatKillCommandType.SingleEnemy or CheatKillCommandType.Enemies => AvatarHelpers.AreTeamsDifferent(gs, clientId, id),
                CheatKillCommandType.Total => true,
                _ => false,
            };
            if (isChosen) victims.Add(id);
        }

        if (type is CheatKillCommandType.SingleAlly or CheatKillCommandType.SingleEnemy && victims.Count > 0)
            victims = [victims[gs.Random!.Chance.Range(0, victims.Count)]];
        foreach (var victim in victims) gs.WorldState.Kill.Insert(victim);
    }

    public void SetTokens(uint clientId, uint quantity)
    {
        if (IsClient(clientId) && gs.WorldState.AvatarTokens[clientId] is { } tokens) tokens.TokenCount = quantity;
    }

    public void ApplyHaste(uint clientId)
    {
        if (!IsClient(clientId)) return;
        if (gs.WorldState.CheatHaste[clientId] is null) gs.WorldState.CheatHaste.Insert(clientId);
        else gs.WorldState.CheatHaste.Delete(clientId);
    }

    public void ApplySpawnTeleport(uint clientId, int spawnIndex)
    {
        if (IsFound(gs.WorldState[clientId], clientId)) gs.WorldState[clientId]!.AddCheatTeleport().SpawnPointIndex = spawnIndex;
    }

    public void ApplyGameEnd(uint winnerTeamId)
    {
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        match.StateId = MatchState.Combat;
        match.StateTimeout = gs.Time;
        var maxScore = gs.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore;
        foreach (var (teamId, score) in gs.WorldState.TeamScore)
        {
            if (winnerTeamId == 0 || winnerTeamId == teamId) score.Score = maxScore;
        }
    }

    private bool IsClient(uint clientId) => IsFound(gs.WorldState.Client[clientId], clientId);

    private static bool IsFound(object? found, uint clientId)
    {
        if (found is not null) return true;
        Log.Error("Can't find client with id: " + clientId);
        return false;
    }
}
