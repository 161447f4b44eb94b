using Client.View;
using Engine;
using Session.Models;
using Tharn.Common;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>First the player sees who did it, then watches others until the next creature may come.</summary>
public sealed class DeathState(BattleStateArgs args) : BaseBattleViewState(args)
{
    private int _killCamEndTick;
    private int _allowChooseTharnTick;
    private float _killCamTime;
    private bool _initialized;
    private bool _killCamOn;
    private bool _buttonOn;
    private bool _isEliminated;

    public override BattleState State => BattleState.Death;

    /// <summary>A panel that closed under his hand would leave his click to whatever the next screen has there.</summary>
    private bool IsAsked => Windows.SettingsWindow.IsShown || Windows.LeaveMatchPopup.IsShown;

    public override void OnEnter()
    {
        base.OnEnter();
        Windows.CheatWindow.Show();
        Updaters.StartDeath();
    }

    public override void OnExit()
    {
        if (!_killCamOn) Updaters.EndDeath();
        base.OnExit();
    }

    /// <summary>When the choice of a creature opens by itself.</summary>
    public int CalculateKillCamEndTick(GameState state, uint clientId)
    {
        var end = _allowChooseTharnTick + SingletonUtils.GetGamePlaySettings(state).TicksMaxKillCam;
        if (SingletonUtils.GetMatchMode(state) != MatchMode.Elimination || state.WorldState.LifeSpawnDataList[clientId] is not { } lives)
            return end;
        var next = int.MaxValue;
        for (var index = 0; index < lives.Count; index++)
        {
            if (lives.CmpAt(index) is { LifeCount: > 0 } life) next = Math.Min(next, life.NextSpawnTick);
        }

        return Math.Max(end, next);
    }

    protected override void GoBack()
    {
        if (Windows.Overlays.MatchStatistic.IsShown) ShowTable(false);
        else base.GoBack();
    }

    protected override void OnPreModelUpdateInternal(IModelOperations modelOperations, IApplicationModel applicationModel)
    {
        var model = applicationModel.GameStateModel!;
        if (!_initialized) Initialize(applicationModel, model);
        _initialized = true;
        Updaters.PreUpdateKillCam(model);
    }

    protected override void OnPostModelUpdateInternal(IApplicationModel applicationModel, GameStateModel model)
    {
        if (!_initialized || !ShowKillCam(model)) return;
        var (state, killCam, table) = (model.GameState, Windows.Overlays.KillCam, Windows.Overlays.MatchStatistic);
        if (killCam.BattleInfoBar.SettingsClick || table.BattleInfoBar.SettingsClick) Windows.SettingsWindow.Show();
        if (killCam.LeaveGame.TryGet()) AskToLeave(applicationModel);
        if (OpensTable(killCam.BattleInfoBar)) ShowTable(true);
        if (table.IsShown && ClosesTable(table.BattleInfoBar)) ShowTable(false);
        if (killCam.Close.TryGet() || (_buttonOn && Args.DebugData is { BotControl: true }))
        {
            SetNewState(Factory.CreateTharnSelectingState());
            return;
        }

        if (!_isEliminated)
        {
            if (state.Time >= _allowChooseTharnTick && !_buttonOn)
            {
                killCam.SetButtonEnabled();
                _buttonOn = true;
            }
            else if ((state.Time >= _killCamEndTick || Updaters.NoAliveAvatar) && !IsAsked)
            {
                SetNewState(Factory.CreateTharnSelectingState());
                return;
            }
        }

        Updaters.UpdateKillCam(model, IsFirstBattle(applicationModel));
        killCam.SetTimer(TimeUtils.GetTimeInSeconds(_killCamEndTick, state.Time), _killCamTime);
        if (table.IsShown) Updaters.UpdateTable(model);
    }

    private void Initialize(IApplicationModel applicationModel, GameStateModel model)
    {
        var (state, clientId) = (model.GameState, model.ClientId);
        var settings = SingletonUtils.GetGamePlaySettings(state);
        _killCamTime = TimeUtils.GetTimeInSeconds(settings.TicksKillCam + settings.TicksMaxKillCam);
        _isEliminated = IsEliminated(applicationModel);
        _allowChooseTharnTick = state.Time + settings.TicksKillCam;
        var killerId = 0u;
        if (state.WorldState.Dead[clientId] is { } dead)
        {
            killerId = dead.KillerId;
            _allowChooseTharnTick = dead.RespawnTick + settings.TicksKillCam;
            var killer = state.WorldState.Client[killerId];
            Windows.Overlays.Death.Initialize(
                TimeUtils.GetTimeInSeconds(settings.TicksOfDeath), killer?.Name ?? "", killer is not null, _isEliminated);
            Windows.Overlays.Death.Show();
        }

        Updaters.StartKillCam(model, killerId, _isEliminated);
        _killCamEndTick = CalculateKillCamEndTick(state, clientId);
        Windows.Overlays.KillCam.Init();
    }

    private void ShowTable(bool isShown)
    {
        Windows.Overlays.MatchStatistic.SetShown(isShown);
        Windows.Overlays.KillCam.SetShown(!isShown);
    }

    /// <summary>False while the time of death is still running.</summary>
    private bool ShowKillCam(GameStateModel model)
    {
        if (_killCamOn) return true;
        Updaters.Watch(model);
        if (model.GameState.WorldState.Dead[model.ClientId] is not null) return false;
        Updaters.EndDeath();
        Windows.Overlays.Death.Hide();
        // Who has reached for the table as he lay there still holds the key.
        ShowTable(Input.IsDown(Key.Tab));
        Windows.Hud.Hp.Show();
        return _killCamOn = true;
    }
}
