using Client.View;
using Engine;
using Session.Models;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>The player's creature is in play.</summary>
public sealed class MainBattleViewState(BattleStateArgs args) : BaseBattleViewState(args)
{
    private readonly VideoProdSwitches? _videoProd = args.BattleWindows.VideoProdSettingsWindow is { } window
        ? new(window, args.BattleWindows, args.BattleUpdaters, args.AudioManager)
        : null;

    public override BattleState State => BattleState.Battle;

    /// <summary>A popup or a panel wants the pointer.</summary>
    private bool IsAsked =>
        Windows.LeaveMatchPopup.IsShown || Windows.SettingsWindow.IsShown || Windows.CheatWindow.IsOpen || _videoProd is { IsOpen: true };

    public override void OnEnter()
    {
        base.OnEnter();
        Windows.ShowFight(true);
        if (_videoProd is null) Windows.ShowTools(true);
        ShowTouches(false);
        Updaters.StartFight();
        Runtime.Current.Graphics.IsSteady = true;
        // Caught for one frame, a pointer that is a finger would be elsewhere afterwards.
        Input.WantsMouseCaptured = !Input.IsDown(Key.LeftControl);
    }

    public override void OnExit()
    {
        Input.WantsMouseCaptured = Runtime.Current.Graphics.IsSteady = false;
        ShowTouches(true);
        _videoProd?.RestoreMusic();
        base.OnExit();
    }

    protected override void GoBack() => SetNewState(Factory.CreatePauseState(State, 0));

    protected override void WriteInput(ref Sample input)
    {
        // While Control is held the mouse is a finger on stick and buttons. One that presses stays a finger until it is lifted.
        Input.WantsMouseCaptured = !IsAsked && !Input.IsDown(Key.LeftControl)
            && (Input.WantsMouseCaptured || Input.Touches.Length == 0);
        Updaters.PreUpdate(ref input, !IsAsked);
    }

    protected override void OnPreModelUpdateInternal(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        if (TharnSelectionRequired(applicationModel)) SetNewState(Factory.CreateTharnSelectingState());
        else if (Windows.Hud.Hud.BattleInfoBar.MenuClick) SetNewState(Factory.CreatePauseState(State, 0));
        else _videoProd?.Update();
    }

    protected override void OnPostModelUpdateInternal(IApplicationModel applicationModel, GameStateModel model)
    {
        Updaters.UpdateFight(model, IsFirstBattle(applicationModel));
        UpdateTable(model);
        if (Windows.Hud.Hud.BattleInfoBar.SettingsClick) Windows.SettingsWindow.Show();
        ShowTouches(Windows.SettingsWindow.IsShown);
        if (model.GameState.WorldState.Dead[model.ClientId] is not null) SetNewState(Factory.CreateDeathState());
    }

    private void ShowTouches(bool show)
    {
        if (Args.TouchIndication is { } touches) touches.Enabled = show;
    }

    /// <summary>Who has a keyboard holds the table up without leaving the fight.</summary>
    private void UpdateTable(GameStateModel model)
    {
        var (window, isHeld) = (Windows.Overlays.MatchStatistic, Input.IsDown(Key.Tab));
        if (isHeld != window.IsShown)
        {
            window.SetShown(isHeld);
            // The table would lie over them.
            Windows.Hud.MiniMap.SetShown(!isHeld);
            Windows.BattleTutorialWindow.SetShown(!isHeld);
        }

        if (isHeld) Updaters.UpdateTable(model);
    }
}
