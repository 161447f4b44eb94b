using Engine;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Keeps what the player reads while fighting in step with the shown state. It only reads the match.</summary>
public sealed class HudUpdater
{
    private const int Idle = -1;
    private const int BadConnectionTicks = 4;
    private const double DistanceHideDelay = 0.5;
    private const double AllyHintDelay = 2;
    private const double AllyHintReset = 2.5;

    private readonly IHudWindow _hudWindow;
    private readonly ITargetingController _targeting;
    private readonly IBadConnectionDataStorage _badConnectionDataStorage;
    private readonly ITharnDb _db;
    private readonly SniperCrosshairUpdater _sniperCrosshair;
    private readonly SniperCrosshairUpdater _artilleryCrosshair;
    private readonly BattleInfoBarUpdater _battleInfoBar;
    private readonly CapturePointPresenter _capturePoint;
    private readonly CrosshairPresenter _crosshair;
    private readonly uint _allyTeamId;
    private readonly uint _enemyTeamId;
    private int _tharnType = -1;
    private float _weaponRange = -1;
    private FactionType _faction;
    private bool _cantDamageAllyShowed;
    private double _damageAllyTimer = Idle;
    private double _distanceTimer = Idle;
    private bool _isShooting;

    public HudUpdater(
        IHudWindow hudWindow, ITargetingController targeting, IBadConnectionDataStorage badConnectionDataStorage, ITharnDb db,
        GameState state, uint clientId)
    {
        (_hudWindow, _targeting, _badConnectionDataStorage, _db) = (hudWindow, targeting, badConnectionDataStorage, db);
        _sniperCrosshair = new SniperCrosshairUpdater(hudWindow.SniperCrosshair);
        _artilleryCrosshair = new SniperCrosshairUpdater(hudWindow.ArtilleryCrosshair, EffectType.ArtilleryMode);
        _battleInfoBar = new BattleInfoBarUpdater(hudWindow.BattleInfoBar, state, clientId);
        MatchEndMessageUpdater = new MatchEndMessageUpdater(hudWindow.MatchEndMessageWindow, state, clientId);
        _allyTeamId = state.WorldState.TeamRef[clientId]?.TeamId ?? 0;
        _enemyTeamId = state.GetEnemyTeamId(_allyTeamId);
        _capturePoint = new CapturePointPresenter(hudWindow, _allyTeamId);
        _crosshair = new CrosshairPresenter(hudWindow);
        hudWindow.DistanceHide();
    }

    public MatchEndMessageUpdater MatchEndMessageUpdater { get; }

    /// <summary>Call when the player comes back into the fight: what has changed meanwhile is no news.</summary>
    public void Return() => _capturePoint.Leave();

    public void PreUpdate(in Sample input) => _isShooting = input.FireButtonPressed;

    /// <param name="state">The shown state.</param>
    /// <param name="clientId">The player's avatar.</param>
    /// <param name="battleCamera">Its field of view turns the marks of the sniper's crosshair.</param>
    /// <param name="deltaTime">Seconds of this frame, whatever the time scale.</param>
    public void PostUpdate(GameState state, uint clientId, Camera battleCamera, double deltaTime)
    {
        var avatar = state.WorldState.Avatar[clientId];
        RefreshTharn(state, avatar);
        if (_badConnectionDataStorage.Diff >= BadConnectionTicks) _hudWindow.ShowBadConnection();
        _sniperCrosshair.PostUpdate(state, clientId, battleCamera);
        _artilleryCrosshair.PostUpdate(state, clientId, battleCamera);
        if (avatar is not { TharnInited: true }) return;
        DrawHealthBars(state, clientId);
        _capturePoint.Draw(state, clientId);
        var target = _targeting.CurrentTarget;
        var isEnemyInRange = target is not null && target.WorldDistance < _weaponRange && TeamOf(state, target) == _enemyTeamId;
        if (_tharnType >= 0) _crosshair.Draw(state, clientId, isEnemyInRange);
        DrawDistance(target, isEnemyInRange, deltaTime);
        DrawAbilityHitMarker(state, clientId);
        DrawCantDamageAlly(state, target, deltaTime);
        var rage = state.WorldState.Rage[clientId];
        _hudWindow.DrawRage(rage is not null, rage?.ActivationProgress ?? 0, rage?.IsActive ?? false);
        _hudWindow.DrawMark(state.WorldState.MarkOwner[clientId] is { TargetId: 0, IsActive: false });
        _battleInfoBar.Update(state, clientId, true);
        MatchEndMessageUpdater.Update(state);
    }

    private static uint TeamOf(GameState state, TargetInfo target) => state.WorldState.TeamRef[target.EntityId]?.TeamId ?? 0;

    private void RefreshTharn(GameState state, Avatar? avatar)
    {
        if (avatar is not { TharnInited: true }) return;
        if (state.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is not { } member || member.TharnDbId == _tharnType) return;
        _tharnType = member.TharnDbId;
        _weaponRange = state.RuleBook.DropTeamWeapon[avatar.SelectedDropTeamMemberId]?.Range ?? 0;
        _faction = _db.GetFaction(_tharnType)?.Faction ?? FactionType.Default;
        _crosshair.SetTharn(_db.GetCamera(_tharnType), _db.GetUi(_tharnType)?.WeaponHitMarkerMode ?? WeaponHitMarkerMode.OnDamage);
        _hudWindow.SetTharn(_tharnType);
    }

    private void DrawHealthBars(GameState state, uint clientId)
    {
        if (FactionPools.Read(state, clientId, _faction) is not { } pools) return;
        switch (_faction)
        {
            case FactionType.Default:
                _hudWindow.DrawHealth(pools.Hp, pools.HpMax);
                break;
            case FactionType.Red:
                _hudWindow.DrawArmor(pools.Hp, pools.HpMax, pools.Shell, pools.ShellMax, pools.IsRegenerating);
                break;
            case FactionType.Green:
                _hudWindow.DrawCarapace(pools.Hp, pools.HpMax, pools.Shell, pools.ShellMax, pools.IsRegenerating);
                break;
            case FactionType.Blue:
                _hudWindow.DrawForceProtection(pools.Hp, pools.HpMax, pools.Shell, pools.ShellMax, pools.RegenProgress);
                break;
        }
    }

    private void DrawDistance(TargetInfo? target, bool isEnemyInRange, double deltaTime)
    {
        var isActive = false;
        if (target is not null)
        {
            _distanceTimer = 0;
            _hudWindow.DrawDistance(target.WorldDistance);
            isActive = isEnemyInRange;
        }
        else if (_distanceTimer > Idle)
        {
            _distanceTimer += deltaTime;
        }

        if (_distanceTimer > Idle) _hudWindow.DistanceActive(isActive);
        if (_distanceTimer < DistanceHideDelay) return;
        _distanceTimer = Idle;
        _hudWindow.DistanceHide();
    }

    private void DrawAbilityHitMarker(GameState state, uint clientId)
    {
        foreach (var (_, ability) in state.WorldState.Ability)
        {
            if (ability.AvatarId != clientId || ability.StageStartTick != state.Time) continue;
            if (state.RuleBook.AbilityRules[ability.RulesId] is not { } rules) continue;
            if (ability.Stage == AbilityStage.SecondStage
                || (ability.Stage == AbilityStage.FirstStage && rules.Kind == AbilityKind.SingleStage))
            {
                _hudWindow.DrawHitMarker(rules.Type);
            }
        }
    }

    /// <summary>Whoever keeps firing at a friend is told once that it does nothing.</summary>
    private void DrawCantDamageAlly(GameState state, TargetInfo? target, double deltaTime)
    {
        if (_cantDamageAllyShowed) return;
        if (_damageAllyTimer > Idle) _damageAllyTimer += deltaTime;
        if (target is not null && _isShooting && state.WorldState.Client[target.EntityId] is not null
            && TeamOf(state, target) == _allyTeamId)
        {
            if (_damageAllyTimer <= Idle)
            {
                _damageAllyTimer = 0;
                return;
            }

            if (_damageAllyTimer >= AllyHintDelay)
            {
                _hudWindow.DrawCantDamageAlly();
                _cantDamageAllyShowed = true;
            }
        }

        if (_damageAllyTimer >= AllyHintReset) _damageAllyTimer = Idle;
    }
}
