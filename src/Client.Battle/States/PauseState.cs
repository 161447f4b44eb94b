using Engine;
using Session.Models;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>The player reads the table; the match goes on.</summary>
public sealed class PauseState(BattleStateArgs args, BattleState previousState, uint selectedTharnId) : BaseBattleViewState(args)
{
    /// <summary>In a fight the key has another table up, and may still be held when the back key leads here.</summary>
    private bool _isHeldUp = previousState != BattleState.Battle;

    public override BattleState State => BattleState.Pause;

    public override void OnEnter()
    {
        base.OnEnter();
        Windows.Overlays.MatchStatistic.Show();
    }

    protected override void GoBack() => SetNewState(previousState switch
    {
        BattleState.TharnSelect => Factory.CreateTharnSelectingState(),
        BattleState.SpawnPointSelect => Factory.CreateChooseSpawnPointState(selectedTharnId),
        _ => Factory.CreateBattleState(),
    });

    /// <summary>The creature stands still, and keeps looking where it did.</summary>
    protected override void WriteInput(ref Sample input) => Updaters.PreUpdate(ref input, isFree: false);

    protected override void OnPostModelUpdateInternal(IApplicationModel applicationModel, GameStateModel model)
    {
        var bar = Windows.Overlays.MatchStatistic.BattleInfoBar;
        _isHeldUp |= Input.WasPressed(Key.Tab);
        if (_isHeldUp ? ClosesTable(bar) : bar.BackClick)
        {
            GoBack();
            return;
        }

        if (bar.SettingsClick) Windows.SettingsWindow.Show();
        Updaters.Watch(model);
        Updaters.UpdateTable(model);
    }
}
