using System.Numerics;
using Engine;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>Finds the part of a locked target that lies nearest to the middle of the screen, and how near that is.</summary>
public sealed class TargetingZoneResolver(IBattleCameraView battleCamera) : TargetingStrategy
{
    private TharnTargetingSettings _settings = new();

    public override void UpdateTharn(TharnTargetingSettings settings) => _settings = settings;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.State != TargetingState.Locked || aim.MainTarget is not { } main || aim.LocalTarget is not { } local)
        {
            aim.TargetScreenDistance = 0;
            return;
        }

        // The window can change its size at any moment.
        var screen = Runtime.Current.Screen.Size;
        var percent = screen.Y * 0.01f;
        var distance = GetScreenDistance(local, screen);
        var nearest = local;
        var reach = MathF.Floor(_settings.LocalRetargetingRadius * percent);
        Consider(main, screen, reach, ref nearest, ref distance);
        for (var index = 0; index < main.Children.Count; index++) Consider(main.Children[index], screen, reach, ref nearest, ref distance);
        if (nearest != local) aim.SwitchLocalTarget(nearest);
        aim.TargetScreenDistance = distance / percent;
        aim.Zone = distance <= MathF.Floor(_settings.AutoAimRadius * percent) ? TargetingZone.AutoAim
            : distance <= MathF.Floor(_settings.FreeFireRadius * percent) ? TargetingZone.FreeFire
            : distance <= MathF.Floor(_settings.RetargetingRadius * percent) ? TargetingZone.Retarget
            : TargetingZone.Drop;
    }

    private void Consider(ITharnTarget candidate, Vector2 screen, float reach, ref ITharnTarget nearest, ref float distance)
    {
        if (candidate == nearest) return;
        var other = GetScreenDistance(candidate, screen);
        if (other >= reach || other >= distance) return;
        (nearest, distance) = (candidate, other);
    }

    private float GetScreenDistance(ITharnTarget target, Vector2 screen)
    {
        var seen = battleCamera.BattleCamera.WorldToScreen(target.Center);
        // What lies behind the camera would be mirrored into the picture.
        return seen.Z <= 0 ? screen.X + screen.Y : Vector2.Distance(new Vector2(seen.X, seen.Y), screen / 2);
    }
}

/// <summary>Measures how far away the target is, and how the way to a locked one turns from frame to frame.</summary>
public sealed class TargetingDeltaResolver(IBattleCameraView battleCamera) : TargetingStrategy
{
    private uint _lastTargetId;
    private Vector3 _lastTargetDirection;

    public override void PostUpdate(GameState gameState, AimTarget aim)
    {
        if (aim.State == TargetingState.NoTarget || (aim.LocalTarget ?? aim.MainTarget) is not { } target)
        {
            _lastTargetId = 0;
            return;
        }

        aim.TargetDistance = Vector3.Distance(aim.Self!.Center, target.Center);
        if (aim.State == TargetingState.Focus) return;
        var direction = target.Center - (aim.Self.Center + battleCamera.CameraPivotRotatedOffset);
        if (target.EntityId == _lastTargetId)
        {
            var (now, before) = (Rotations.ToEuler(Rotations.Look(direction)), Rotations.ToEuler(Rotations.Look(_lastTargetDirection)));
            aim.TargetingDelta = new Vector2(Vectors.WrapAngle(now.Y - before.Y), Vectors.WrapAngle(now.X - before.X));
        }

        (_lastTargetId, _lastTargetDirection) = (target.EntityId, direction);
    }
}
