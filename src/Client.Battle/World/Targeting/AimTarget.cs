using System.Numerics;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

public enum TargetingState
{
    NoTarget = 0,

    /// <summary>The crosshair rests on somebody.</summary>
    Focus = 1,

    /// <summary>The player attacks somebody.</summary>
    Locked = 2,
}

/// <summary>How near to the middle of the screen a locked target lies, from far to near.</summary>
public enum TargetingZone
{
    None = 0,
    Drop = 1,
    Retarget = 2,
    FreeFire = 3,
    AutoAim = 4,
}

/// <summary>
/// The aim that all <see cref="TargetingStrategy"/> objects read and change. The main target is a creature, tower or summon; the
/// local target is that one or the part of it nearest to the middle of the screen.
/// </summary>
public sealed class AimTarget(ITargetRegistry registry)
{
    private uint _targetId;
    private uint _localTargetId;

    /// <summary>The player's own creature; null while there is none.</summary>
    public ITharnTarget? Self { get; private set; }

    public ITharnTarget? MainTarget { get; private set; }

    public ITharnTarget? LocalTarget { get; private set; }

    public TargetingState State { get; private set; }

    public TargetingZone Zone { get; set; }

    public Vector2 TargetingDelta { get; set; }

    /// <summary>What the last look for obstacles found.</summary>
    public bool IsVisible { get; set; } = true;

    public float TargetDistance { get; set; } = 99999;

    public float TargetScreenDistance { get; set; }

    /// <summary>Bodies are made anew in every tick, so the objects have to be found again.</summary>
    public void UpdateTargets(GameState gameState, uint clientId)
    {
        Self = registry.FindTarget(gameState, clientId, out _);
        if (Self is null)
        {
            DropTarget();
            return;
        }

        if (_targetId == 0) return;
        MainTarget = registry.FindTarget(gameState, _targetId, out _);
        if (MainTarget is null)
        {
            DropTarget();
            return;
        }

        if (_localTargetId == 0) return;
        LocalTarget = registry.FindTarget(gameState, _localTargetId, out _);
        if (LocalTarget is null) SwitchLocalTarget(MainTarget);
    }

    public void SetFocus(ITharnTarget target)
    {
        if (State == TargetingState.Locked) return;
        (MainTarget, _targetId, State) = (target, target.EntityId, TargetingState.Focus);
    }

    public void DropFocus()
    {
        if (State == TargetingState.Focus) (MainTarget, _targetId, State) = (null, 0, TargetingState.NoTarget);
    }

    public void LockTarget(ITharnTarget target)
    {
        MainTarget = LocalTarget = target;
        _targetId = _localTargetId = target.EntityId;
        State = TargetingState.Locked;
        ResetZone();
    }

    public void SwitchLocalTarget(ITharnTarget target)
    {
        (LocalTarget, _localTargetId) = (target, target.EntityId);
        ResetZone();
    }

    public void DropTarget()
    {
        if (State == TargetingState.NoTarget) return;
        MainTarget = LocalTarget = null;
        _targetId = _localTargetId = 0;
        State = TargetingState.NoTarget;
        IsVisible = true;
        ResetZone();
    }

    private void ResetZone()
    {
        Zone = TargetingZone.None;
        TargetingDelta = Vector2.Zero;
        TargetDistance = 9999;
        TargetScreenDistance = 0;
    }
}
