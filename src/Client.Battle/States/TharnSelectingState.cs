using Session.Models;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>The player chooses the next creature, and waits until it is in play.</summary>
public sealed class TharnSelectingState(BattleStateArgs args) : BaseBattleViewState(args)
{
    public override BattleState State => BattleState.TharnSelect;

    /// <summary>Then there is a place to choose as well.</summary>
    public static bool HasCapturedTowers(GameState gs, uint clientId)
    {
        var team = gs.WorldState.TeamRef[clientId]?.TeamId;
        foreach (var (id, tower) in gs.WorldState.CaptureTower)
        {
            if (tower.State == CapturePointState.Captured && gs.WorldState.TeamRef[id] is { } owner && owner.TeamId == team) return true;
        }

        return false;
    }

    public override void OnEnter()
    {
        base.OnEnter();
        Windows.Overlays.TharnSelect.Show();
        Updaters.StartSelection();
        Windows.CheatWindow.Show();
    }

    protected override void OnPreModelUpdateInternal(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        var bar = Windows.Overlays.TharnSelect.BattleInfoBar;
        if (Updaters.TryGetConfirmedSelection(out var id))
        {
            if (HasCapturedTowers(applicationModel.InterpolatedState!, applicationModel.ClientId))
                SetNewState(Factory.CreateChooseSpawnPointState(id));
            else modelOperations.SelectTharn(new SpawnRequest(id, 0));
        }
        else if (OpensTable(bar))
        {
            SetNewState(Factory.CreatePauseState(State, 0));
        }
        else if (bar.SettingsClick)
        {
            Windows.SettingsWindow.Show();
        }
    }

    protected override void OnPostModelUpdateInternal(IApplicationModel applicationModel, GameStateModel model)
    {
        if (!TharnSelectionRequired(applicationModel))
        {
            SetNewState(Factory.CreateBattleState());
            return;
        }

        // He may have died behind the table, or before he came back into the match, and nobody can be sent in yet.
        var isDead = model.GameState.WorldState.Dead[model.ClientId] is not null;
        if (isDead || IsEliminated(applicationModel)) SetNewState(Factory.CreateDeathState());
        Updaters.Watch(model);
        Updaters.UpdateSelection(model);
    }
}
