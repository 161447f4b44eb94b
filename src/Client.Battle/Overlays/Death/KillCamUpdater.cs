using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Lets a dead player watch the killer, and then whoever else is alive.</summary>
public sealed class KillCamUpdater
{
    private readonly IKillCamWindow _killCamWindow;
    private readonly IBattleCameraView _cameraView;
    private readonly HpUpdater? _hpUpdater;
    private readonly Action<GameStateModel> _watch;
    private readonly BattleInfoBarUpdater _battleInfoBarUpdater;
    private uint _killerId;

    /// <param name="killCamWindow">Shows whom the camera follows.</param>
    /// <param name="cameraView">Turned by the player's hand.</param>
    /// <param name="hpUpdater">The battle's own; it runs for the followed player here.</param>
    /// <param name="watch">Brings camera, visibility and zones to the model's current player.</param>
    /// <param name="state">Of the running match.</param>
    /// <param name="clientId">The player's avatar.</param>
    public KillCamUpdater(
        IKillCamWindow killCamWindow, IBattleCameraView cameraView, HpUpdater? hpUpdater, Action<GameStateModel> watch, GameState state,
        uint clientId)
    {
        (_killCamWindow, _cameraView, _hpUpdater, _watch) = (killCamWindow, cameraView, hpUpdater, watch);
        _battleInfoBarUpdater = new BattleInfoBarUpdater(killCamWindow.BattleInfoBar, state, clientId);
    }

    /// <summary>Nobody is left to watch.</summary>
    public bool NoAliveAvatar { get; private set; }

    /// <param name="model">What is shown.</param>
    /// <param name="killerId">0 where nobody did it.</param>
    /// <param name="isEliminated">The player does not come back.</param>
    public void Init(GameStateModel model, uint killerId, bool isEliminated)
    {
        NoAliveAvatar = false;
        _killerId = killerId;
        model.SetCurrentPlayer(killerId);
        _killCamWindow.SetClientInfo(isEliminated);
        ShowStaticInfo(model);
    }

    public void PreUpdate(GameStateModel model)
    {
        // Who comes back after all were dead may have another creature.
        if (_killCamWindow.NextPlayer.TryGet() || !model.CurrentPlayer.IsAlive || NoAliveAvatar) FollowNext(model);
    }

    public void PostUpdate(GameStateModel model, bool firstBattle)
    {
        // Who falls is left in the same frame: for a moment the camera would look from the ground where he lies.
        if (!model.CurrentPlayer.IsAlive) FollowNext(model);
        var state = model.GameState;
        if (model.CurrentPlayer.IsAlive && state.WorldState.AvatarStatistic[model.CurrentPlayerId] is { } statistic)
            _killCamWindow.SetDynamicInfo(statistic.Kills, statistic.Deaths, statistic.Assist);
        _cameraView.UpdateRotation(_killCamWindow.DeltaRotation);
        _watch(model);
        _hpUpdater?.ProcessUpdater(state, model.ClientId, model.CurrentPlayerId, firstBattle);
        _battleInfoBarUpdater.Update(state, model.ClientId, false);
    }

    private void FollowNext(GameStateModel model)
    {
        var count = model.Players.Count;
        for (var step = 1; step <= count; step++)
        {
            var index = (model.CurrentPlayerIndex + step) % count;
            if (!model.Players[index].IsAlive) continue;
            model.SetCurrentPlayer(index);
            ShowStaticInfo(model);
            NoAliveAvatar = false;
            return;
        }

        NoAliveAvatar = true;
    }

    private void ShowStaticInfo(GameStateModel model)
    {
        if (model.CurrentPlayer.IsAlive) _killCamWindow.SetStaticInfo(model.CurrentPlayer, model.CurrentPlayerId == _killerId);
    }
}
