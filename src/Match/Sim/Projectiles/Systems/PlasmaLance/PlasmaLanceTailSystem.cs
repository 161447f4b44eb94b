/*
 * Moves the stored tail of a lance towards its head each time the entity is processed. While the
 * projectile flies, the tail gains speed within the limits of the rules. After the stop it closes
 * in at minimum speed, until the lance is short enough to be given DestroyOnStop.
 */
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Lets the tail of a lance catch up with its head, and ends a stopped lance once it is short enough.</summary>
public sealed class PlasmaLanceTailSystem : ProjectileCompensationSystemBase<Projectile, Components.PlasmaLance>
{
    private Ecs.IComponentTable<DestroyOnStop> _destroyed = null!;

    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref Components.PlasmaLance lance)
    {
        var rules = PresentState.RuleBook.DropTeamPlasmaLance[projectile.DropTeamId]!;
        // Uses the speed left by the previous pass, because TailSpeed is updated only below.
        lance.TailPosition = Vectors.MoveTowards(lance.TailPosition, projectile.Position, lance.TailSpeed);
        if (!projectile.IsStopped)
        {
            var speed = lance.TailSpeed + rules.TailAcceleration;
            // With limits of 2 and 5, a speed of 1 becomes 2 and one of 7 becomes 5.
            lance.TailSpeed = speed < rules.TailSpeedMin ? rules.TailSpeedMin : MathF.Min(speed, rules.TailSpeedMax);
        }
        else if (Vector3.DistanceSquared(projectile.Position, lance.TailPosition) <= rules.MinLength * rules.MinLength)
        {
            _destroyed.AddDefaultComponent(entity);
        }
        else
        {
            lance.TailSpeed = rules.TailSpeedMin;
        }
    }

    protected override void OnCreate(GameState gs, bool isServer) => _destroyed = gs.Projectiles!.GetTable<DestroyOnStop>();
}
