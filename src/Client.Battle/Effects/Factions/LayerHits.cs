using Common.ECS;
using Tharn.Common.Projectiles;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Watches one protective layer of one creature.</summary>
/// <param name="layerOf">The layer's table.</param>
/// <param name="outlivesLayer">Hits that don't reach the health show too, even when the layer is empty.</param>
/// <param name="hitEffect">What to play.</param>
public sealed class LayerHits(Func<TableSet, Table<Health>> layerOf, bool outlivesLayer, FxEngineHitEffect hitEffect, uint targetId)
{
    private float? _lastValue;

    public void UpdateHits(GameState gs)
    {
        // Between two ticks the creature may have left.
        if (hitEffect.IsPlaying || layerOf(gs.WorldState)[targetId] is not { } layer) return;
        var isDamaged = layer.CurrentHealth < _lastValue;
        _lastValue = layer.CurrentHealth;
        if (!isDamaged)
        {
            var mayShow = outlivesLayer
                ? gs.WorldState.Health[targetId] is { } health && health.CurrentHealth <= _lastValue
                : _lastValue > 0;
            if (!mayShow || gs.Projectiles is null || !ProjectileUtils.IsHitByEnemy(gs.Projectiles, targetId)) return;
        }

        hitEffect.PlayEffect();
    }
}
