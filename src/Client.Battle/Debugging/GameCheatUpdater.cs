using Client.Screens;
using Engine;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Hands what a tester presses to whoever runs the match, one request at a time.</summary>
public sealed class GameCheatUpdater(IGameCheatWindow window)
{
    private AsyncResult<string>? _pendingResult;

    public void Update(IModelOperations modelOperations, IApplicationModel model)
    {
        if (_pendingResult is null)
        {
            _pendingResult = Send(modelOperations.GameServerRequestModel, model);
            return;
        }

        if (_pendingResult.AsyncResultType == AsyncResultType.InProgress) return;
        if (_pendingResult.AsyncResultType == AsyncResultType.Complete) Log.Debug(_pendingResult.Result ?? "");
        else Log.Error(_pendingResult.Result ?? "");
        _pendingResult = null;
    }

    private AsyncResult<string>? Send(IGameServerRequestModel requests, IApplicationModel model)
    {
        var (ip, gameId, clientId) = (model.ServerAddress, model.GameId, model.ClientId);
        if (window.ExecuteKillCheatCommand.TryGet(out var kill)) return requests.ExecuteKillCheatCommand(ip, gameId, clientId, (int)kill);
        if (window.ExecuteSetBotActiveCommand.TryGet(out var isActive)) return requests.ExecuteSetBotActiveCommand(ip, gameId, isActive);
        if (window.ExecuteSetTokensCheatCommand.TryGet(out var tokens))
            return requests.ExecuteSetTokensCommand(ip, gameId, clientId, tokens);
        if (window.ExecuteHasteCheatCommand.TryGet()) return requests.ExecuteHasteCheatCommand(ip, gameId, clientId);
        if (window.ExecuteTeleportToSpawnPointCheatCommand.TryGet(out var place))
            return requests.ExecuteTeleportToSpawnCheatCommand(ip, gameId, clientId, place);
        if (!window.ExecuteEndGameCommand.TryGet(out var ending)) return null;
        var state = model.InterpolatedState!;
        var team = state.WorldState.TeamRef[clientId]!.TeamId;
        return requests.ExecuteGameEndCommand(ip, gameId, ending switch
        {
            CheatEndGameCommandType.Win => team,
            CheatEndGameCommandType.Loss => state.GetEnemyTeamId(team),
            _ => 0,
        });
    }
}
