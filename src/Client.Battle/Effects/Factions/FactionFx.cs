using Engine;

namespace Client.Battle;

/// <summary>One effect of a faction on one creature: spawned once until it is reset.</summary>
public sealed class FactionFx(EffectFxBehavior? prefab, string boneName)
{
    private EffectFxBehavior? _fx;
    private bool _isFxSpawned;

    public void TrySpawnOnce(uint entityId, IFxSpawnPlaceCollection spawnPlaces, IFxPool pool, bool isTemporary)
    {
        if (_isFxSpawned || prefab is null) return;
        var state = spawnPlaces.TryGet(entityId, out var place);
        if (state == SpawnPlaceState.Loading) return;
        _isFxSpawned = true;
        if (state == SpawnPlaceState.NotFound) return;
        var fx = pool.Get(prefab);
        fx.Spawn(place!, boneName);
        if (isTemporary) pool.DeferredReturn(fx);
        else _fx = fx;
    }

    public void SetVisibility(bool isVisible)
    {
        if (_fx.IsAlive()) _fx.SetVisibility(isVisible);
    }

    public void Reset(IFxPool pool)
    {
        if (_isFxSpawned && _fx.IsAlive())
        {
            if (_fx.DestroyDelayS > 0)
            {
                _fx.Stop();
                pool.DeferredReturn(_fx);
            }
            else
            {
                pool.Return(_fx);
            }
        }

        (_fx, _isFxSpawned) = (null, false);
    }
}
