using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>A cloud whose particles live as long as the projectile.</summary>
public sealed class ProjectileBehaviorSpray : ProjectileBehavior
{
    private bool _curvesAdjusted;

    [Authored]
    private ParticleSystem? FX = null;

    /// <summary>The life for which the curves were drawn, in seconds.</summary>
    [Authored]
    private float difLifeTime = 5;

    /// <summary>Colours after this share of the life keep their time.</summary>
    [Authored]
    private float maxScalableGrad = 0.8f;

    public override void InitProjectile(GameState gs, in Projectile projectile, uint clientId)
    {
        base.InitProjectile(gs, projectile, clientId);
        if (FX is null) return;
        FX.StartLifetime = projectile.RemainingLifespan * GameState.TickDurationSec;
        AdjustCurves(projectile.RemainingLifespan);
    }

    /// <summary>Fits size and colour to a life of so many ticks. Only the first call counts.</summary>
    public void AdjustCurves(float lifeTicks)
    {
        if (_curvesAdjusted || FX is null) return;
        _curvesAdjusted = true;
        var factor = lifeTicks * GameState.TickDurationSec / difLifeTime;
        if (FX.SizeOverLife is { } size)
        {
            var points = new (float, float)[size.Keys.Length];
            for (var key = 0; key < points.Length; key++) points[key] = (size.Keys[key].Time * factor, size.Keys[key].Value);
            FX.SizeOverLife = Curve.Straight(points);
        }

        if (FX.ColorOverLife is not { } colors) return;
        var keys = colors.Keys.ToArray();
        foreach (ref var key in keys.AsSpan())
        {
            if (key.Time <= maxScalableGrad) key.Time *= factor;
        }

        FX.ColorOverLife = new Gradient(keys);
    }
}
