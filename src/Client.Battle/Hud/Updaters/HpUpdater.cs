using System.Numerics;
using Client.View;
using Common.ECS;
using Engine;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Keeps a bar over the head of every creature but the player's own.</summary>
public sealed class HpUpdater : IUpdateImplementer<IPlayerInfoWidget>, IDisposable
{
    private const int InitialCapacity = 12;

    /// <summary>Who is seen is asked for each creature on its own frame of so many.</summary>
    private const int VisibilityFrames = 12;

    private readonly IHpWindow _hpWindow;
    private readonly IBattleCameraView _battleCameraView;
    private readonly IVisibilityResolver _visibilityResolver;
    private readonly ITargetingController _targeting;
    private readonly CollectionUpdater<IPlayerInfoWidget> _colUpdater = new(InitialCapacity);
    private readonly List<StatusInfo> _statusList = new(2);
    private readonly SceneObject _referrer = new("HpBarsReferrer");
    private GameState _gameState = null!;
    private uint _selfId;
    private uint _playerId;
    private bool _firstBattle;
    private int? _tharnType;
    private float _weaponRange;
    private bool _hasActiveStatus;

    public HpUpdater(
        IHpWindow hpWindow, IBattleCameraView battleCameraView, IVisibilityResolver visibilityResolver, ITargetingController targeting)
    {
        (_hpWindow, _battleCameraView, _visibilityResolver, _targeting) = (hpWindow, battleCameraView, visibilityResolver, targeting);
        _referrer.KeepAcrossScenes();
    }

    /// <param name="state">The shown state.</param>
    /// <param name="selfClientId">The player at this machine.</param>
    /// <param name="playerId">The one whose view is shown.</param>
    /// <param name="firstBattle">Enemies are called that, not by their names; people keep theirs.</param>
    public void ProcessUpdater(GameState state, uint selfClientId, uint playerId, bool firstBattle)
    {
        (_gameState, _selfId, _playerId, _firstBattle) = (state, selfClientId, playerId, firstBattle);
        _colUpdater.ProcessUpdate(this);
        KeepLettersFree();
        _hpWindow.Sort();
        RefreshTharn();
    }

    public void Dispose()
    {
        _colUpdater.Dispose(this);
        if (_referrer.IsAlive()) _referrer.Destroy();
    }

    ITable IUpdateImplementer<IPlayerInfoWidget>.GetTable() => _gameState.WorldState.Avatar;

    bool IUpdateImplementer<IPlayerInfoWidget>.HasEntityWithId(uint entityId, int entityIndex) =>
        entityId != _selfId && _gameState.WorldState.Avatar.CmpAt(entityIndex).TharnInited
            && _gameState.WorldState.CTransform[entityId] is not null;

    int IUpdateImplementer<IPlayerInfoWidget>.GetLife(uint entityId, int entityIndex) =>
        _gameState.WorldState.Avatar.CmpAt(entityIndex).LastSpawnTick;

    CreationResult<IPlayerInfoWidget> IUpdateImplementer<IPlayerInfoWidget>.Factory(uint entityId, int entityIndex)
    {
        var bar = _hpWindow.CreateHp();
        var client = _gameState.WorldState.Client[entityId];
        var isPerson = client?.AccountId is { Length: > 0 } id && !Bot.IsBot(id);
        bar.StartSettings(client?.Name ?? "", TeamOf(entityId) == TeamOf(_selfId), _firstBattle && !isPerson);
        bar.SetActive(false, false);
        var member = _gameState.RuleBook.DropTeamMember[_gameState.WorldState.Avatar.CmpAt(entityIndex).SelectedDropTeamMemberId];
        if (member is not null) _hpWindow.Refresh(bar, member.TharnDbId);
        return new CreationResult<IPlayerInfoWidget>(true, bar);
    }

    void IUpdateImplementer<IPlayerInfoWidget>.Dispose(uint entityId, IPlayerInfoWidget view) => _hpWindow.DeleteHp(view);

    void IUpdateImplementer<IPlayerInfoWidget>.Update(uint entityId, int entityIndex, IPlayerInfoWidget view)
    {
        var world = _gameState.WorldState;
        _hasActiveStatus = false;
        // Whoever comes out of cover before the player has his bar at once.
        if (_targeting.CurrentTarget?.EntityId == entityId || IsEnemyInSight(entityId)) view.SetActive(true, true);
        else if ((Runtime.Current.Clock.Frame + entityId) % VisibilityFrames == 0)
            view.SetActive(_visibilityResolver.IsIndirectlyVisible(entityId), _visibilityResolver.IsDirectlyVisible(entityId));
        _statusList.Clear();
        AttackStatus(entityId);
        ResistanceStatus(entityId);
        _hasActiveStatus |= _statusList.Count > 0;
        if (world.Health[entityId] is null || world.CTransform[entityId] is not { } transform || GetViewerPosition() is not { } viewer)
        {
            view.SetActive(false, false);
            return;
        }

        var isTarget = _targeting.CurrentTarget is { IsLocked: true } target && target.EntityId == entityId;
        var isFocused = Vector3.Distance(transform.Position, viewer) < _weaponRange;
        view.UpdateWidget(transform.Position, viewer, _battleCameraView.BattleCamera, _statusList, isTarget, isFocused);
        UpdatePools(entityId, view);
        UpdateFaction(entityId, view);
        view.SetArrowActive(!_hasActiveStatus);
    }

    private bool IsEnemyInSight(uint id)
    {
        if (!_visibilityResolver.IsDirectlyVisible(id) || TeamOf(id) == TeamOf(_selfId) || _battleCameraView.BattleCamera.IsGone())
            return false;
        var camera = _battleCameraView.BattleCamera.Transform;
        return _gameState.WorldState.CTransform[id] is { } place && Vector3.Dot(place.Position - camera.Position, camera.Forward) > 0;
    }

    /// <summary>Of the towers. They are hidden while the player stands at one.</summary>
    private void KeepLettersFree()
    {
        var world = _gameState.WorldState;
        if (world.AvatarVolatile[_selfId] is { StandingAtPointId: not 0 })
        {
            _hpWindow.KeepPanelFree();
            return;
        }

        if (_battleCameraView.BattleCamera.IsGone()) return;
        foreach (var (id, _) in world.CaptureTower)
        {
            if (world.CTransform[id] is { } place)
            {
                _hpWindow.KeepLetterFree(
                    _battleCameraView.BattleCamera.WorldToScreen(place.Position + new Vector3(0, CapturePointWidget.Height, 0)));
            }
        }
    }

    private uint TeamOf(uint id) => _gameState.WorldState.TeamRef[id]?.TeamId ?? 0;

    private Vector3? GetViewerPosition()
    {
        var world = _gameState.WorldState;
        return (world.CTransform[_playerId] ?? world.BlockedTransform[_playerId])?.Position ?? world.Dead[_playerId]?.Position;
    }

    private void RefreshTharn()
    {
        if (_gameState.WorldState.Avatar[_playerId] is not { } avatar) return;
        if (_gameState.RuleBook.DropTeamMember[avatar.SelectedDropTeamMemberId] is not { } member || member.TharnDbId == _tharnType) return;
        _tharnType = member.TharnDbId;
        _weaponRange = _gameState.RuleBook.DropTeamWeapon[avatar.SelectedDropTeamMemberId]?.Range ?? 0;
    }

    private void UpdatePools(uint id, IPlayerInfoWidget view)
    {
        if (FactionPools.Read(_gameState, id, view.TharnFaction) is not { } pools) return;
        switch (view.TharnFaction)
        {
            case FactionType.Default:
                view.UpdateHpProgress(pools.Hp, pools.HpMax);
                break;
            case FactionType.Red:
                view.UpdateArmorProgress(pools.Hp, pools.HpMax, pools.Shell, pools.ShellMax, pools.IsRegenerating);
                break;
            case FactionType.Green:
                view.UpdateCarapaceProgress(pools.Hp, pools.HpMax, pools.Shell, pools.ShellMax, pools.IsRegenerating);
                break;
            case FactionType.Blue when _gameState.WorldState.Combat[id] is { } combat:
                // Only who broke the shield sees it break.
                view.UpdateForceProtectionProgress(
                    pools.Hp, pools.HpMax, pools.Shell, pools.ShellMax, pools.RegenProgress, combat.LastDamageSourceId != _selfId);
                break;
        }
    }

    private void UpdateFaction(uint id, IPlayerInfoWidget view)
    {
        var world = _gameState.WorldState;
        view.SetRageActive(world.Rage[id] is { IsActive: true });
        if (world.MarkOwner[_selfId] is { } mark)
        {
            var isEffective = world.Armor[id] is not { } armor || world.Health[id] is not { } health
                || health.CurrentHealth > armor.CurrentHealth;
            var isMarked = mark.TargetId == id;
            view.SetMarkActive(isMarked, mark.IsActive, isEffective, mark.Progress);
            _hasActiveStatus |= isMarked;
        }
        else
        {
            view.SetMarkActive(false, false, false, 0);
        }

        view.SetMarkOwnerActive(world.MarkOwner[id] is { IsActive: true } owner && owner.TargetId == _selfId);
    }

    /// <summary>How hard it hits, as the player's own creature would feel it.</summary>
    private void AttackStatus(uint id)
    {
        if (_gameState.WorldState.EffectModifiers[id] is not { } modifiers) return;
        var own = _gameState.RuleBook.DropTeamMember[_gameState.WorldState.Avatar[_selfId]?.SelectedDropTeamMemberId ?? 0];
        var sizeBoost = own?.Size switch
        {
            TharnSize.M => modifiers.MTharnDamageBoostMultiplier,
            TharnSize.L => modifiers.LTharnDamageBoostMultiplier,
            _ => 1,
        };
        var total = modifiers.DamageReductionMultiplier * Math.Max(sizeBoost, modifiers.DamageBoostMultiplier);
        if (total > 1) _statusList.Add(new StatusInfo(StatusType.DamageBoost, StatusColor.Buff));
        else if (total < 1) _statusList.Add(new StatusInfo(StatusType.DamageReduction, StatusColor.Debuff));
    }

    private void ResistanceStatus(uint id)
    {
        if (_gameState.WorldState.EffectModifiers[id] is not { } modifiers) return;
        var taken = modifiers.DamageVulnerabilityMultiplier * modifiers.DamageResistanceMultiplier;
        if (taken > 1) _statusList.Add(new StatusInfo(StatusType.DamageVulnerability, StatusColor.Debuff));
        else if (taken < 1) _statusList.Add(new StatusInfo(StatusType.DamageResistance, StatusColor.Buff));
    }
}
