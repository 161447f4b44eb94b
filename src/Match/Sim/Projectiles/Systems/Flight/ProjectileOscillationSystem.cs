/*
 * Derives a pitch and a yaw from sine waves over the projectile's tick counter and rotates its
 * current direction by them, so the turns of successive ticks add up.
 */
using Engine;
using Tharn.Common.Projectiles.Components;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lets projectiles wobble: turns their direction a little further in every tick, about the axes of the world.</summary>
public sealed class ProjectileOscillationSystem : ProjectileCompensationSystemBase<Projectile, ProjectileOscillation>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref ProjectileOscillation oscillation)
    {
        if (PresentState.RuleBook.DropTeamProjectileOscillation[projectile.DropTeamId] is not { } rules) return;

        var own = oscillation.TicksPassed - oscillation.TimeOffset;
        // A uniform axis ignores the projectile's TimeOffset, the other kind is shifted by it:
        // after 10 ticks with offset 4, the sine takes 10 or 6, divided by the axis's time
        // coefficient.
        var pitch = rules.AmplitudeV * MathF.Sin((rules.OscillateUniformV ? oscillation.TicksPassed : own) / rules.TimeCoefV);
        var yaw = rules.AmplitudeH * MathF.Sin((rules.OscillateUniformH ? oscillation.TicksPassed : own) / rules.TimeCoefH);
        projectile.Direction = Vector3.Transform(projectile.Direction, Rotations.FromEuler(pitch, yaw, 0));
        oscillation.TicksPassed++;
    }
}
