using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>
/// Decides whom the player aims at, for the display only: a list of rules, each of which may change the aim, in a fixed order.
/// </summary>
public sealed class TargetingController : ITargetingController
{
    private readonly ITharnDb _db;
    private readonly AimTarget _aim;
    private readonly List<TargetingStrategy> _targetingRules = [];
    private readonly uint _clientId;
    private readonly TargetInfo _info = new();
    private int _clientTharnType = -1;

    public TargetingController(
        IBattleCameraView battleCamera, ITargetRegistry registry, ITharnDb db, ITime time, ITharnWorld physicsWorld, uint clientId,
        GameState gameState, TharnCatalog catalog)
    {
        _db = db;
        _clientId = clientId;
        _aim = new AimTarget(registry);
        if (catalog.Raw.Settings.GetBoolOptional("camera_AllowDamageTargeting").GetOrElse(false))
            _targetingRules.Add(new LockTargetByDamage(registry, catalog.DamageTypes));
        _targetingRules.AddRange(
        [
            new FocusTargetByRaycast(battleCamera, time, physicsWorld),
            new LockTargetByFocusFiring(),
            new TargetingZoneResolver(battleCamera),
            new TargetingDeltaResolver(battleCamera),
            new DropOutOfRangeTarget(time),
            new DropTargetInBushes(),
            new DropObscuredTarget(battleCamera, time, physicsWorld),
            new DropTargetInArtillery(),
        ]);
        foreach (var rule in _targetingRules) rule.Init(gameState, clientId);
    }

    public TargetInfo? CurrentTarget { get; private set; }

    /// <summary>After the camera wrote the look point into the input of the frame.</summary>
    public void PreUpdate(in Sample input)
    {
        foreach (var rule in _targetingRules) rule.PreUpdate(input);
    }

    public void PostUpdate(GameState gameState)
    {
        _aim.UpdateTargets(gameState, _clientId);
        if (_aim.Self is not null)
        {
            UpdateTharnSettings(gameState);
            foreach (var rule in _targetingRules) rule.PostUpdate(gameState, _aim);
        }

        UpdateInfo();
    }

    private void UpdateTharnSettings(GameState gameState)
    {
        var memberId = gameState.WorldState.Avatar[_clientId]?.SelectedDropTeamMemberId ?? 0;
        if (gameState.RuleBook.DropTeamMember[memberId] is not { } member || member.TharnDbId == _clientTharnType) return;
        _clientTharnType = member.TharnDbId;
        var settings = _db.GetTargeting(_clientTharnType);
        foreach (var rule in _targetingRules) rule.UpdateTharn(settings);
    }

    private void UpdateInfo()
    {
        if (_aim.State == TargetingState.NoTarget || _aim.MainTarget is not { } main)
        {
            CurrentTarget = null;
            return;
        }

        var part = _aim.LocalTarget ?? main;
        _info.EntityId = main.EntityId;
        _info.IsLocked = _aim.State == TargetingState.Locked;
        _info.IsAutoAim = _info.IsLocked && _aim.Zone == TargetingZone.AutoAim && part.IsAutoAimEnabled;
        _info.TargetExactPosition = part.Center;
        _info.TargetCenterPosition = main.Center;
        _info.TargetingDelta = _aim.TargetingDelta;
        _info.WorldDistance = _aim.TargetDistance;
        _info.ScreenDistance = _aim.TargetScreenDistance;
        CurrentTarget = _info;
    }
}
