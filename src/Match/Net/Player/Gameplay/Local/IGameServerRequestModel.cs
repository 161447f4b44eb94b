using Engine;
using Tharn.Sim.Systems;

namespace Tharn.Net.Gameplay;

/// <summary>Developers' requests to the server of the current match. The answer comes later; look at it once a frame.</summary>
public interface IGameServerRequestModel
{
    void Update();

    AsyncResult<string> GetRoomList(string ip);

    AsyncResult<string> ExecuteKillCheatCommand(string ip, string instanceId, ulong clientId, int type);

    AsyncResult<string> ExecuteSetTokensCommand(string ip, string instanceId, ulong clientId, uint quantity);

    AsyncResult<string> ExecuteHasteCheatCommand(string ip, string instanceId, ulong clientId);

    AsyncResult<string> ExecuteTeleportToSpawnCheatCommand(string ip, string instanceId, ulong clientId, ushort spawnIndex);

    AsyncResult<string> ExecuteGameEndCommand(string ip, string instanceId, uint teamId);

    AsyncResult<string> ExecuteSetBotActiveCommand(string ip, string instanceId, bool active);
}

/// <summary>For a match in this process: everything is done at once.</summary>
public sealed class LocalGameRequestModel(ICheatHandler cheatHandler) : IGameServerRequestModel
{
    private const string Response = "Cheat applied to the local game";

    public void Update()
    {
    }

    public AsyncResult<string> GetRoomList(string ip) => AsyncResult<string>.Completed("");

    public AsyncResult<string> ExecuteKillCheatCommand(string ip, string instanceId, ulong clientId, int type) =>
        Apply(() => cheatHandler.Kill((uint)clientId, (CheatKillCommandType)type));

    public AsyncResult<string> ExecuteSetTokensCommand(string ip, string instanceId, ulong clientId, uint quantity) =>
        Apply(() => cheatHandler.SetTokens((uint)clientId, quantity));

    public AsyncResult<string> ExecuteHasteCheatCommand(string ip, string instanceId, ulong clientId) =>
        Apply(() => cheatHandler.ApplyHaste((uint)clientId));

    public AsyncResult<string> ExecuteTeleportToSpawnCheatCommand(string ip, string instanceId, ulong clientId, ushort spawnIndex) =>
        Apply(() => cheatHandler.ApplySpawnTeleport((uint)clientId, spawnIndex));

    public AsyncResult<string> ExecuteGameEndCommand(string ip, string instanceId, uint teamId) =>
        Apply(() => cheatHandler.ApplyGameEnd(teamId));

    public AsyncResult<string> ExecuteSetBotActiveCommand(string ip, string instanceId, bool active) =>
        Apply(() => cheatHandler.SetBotActive(active));

    private static AsyncResult<string> Apply(Action cheat)
    {
        cheat();
        return AsyncResult<string>.Completed(Response);
    }
}
