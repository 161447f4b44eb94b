using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

/// <summary>A screen whose markers come and go in a fight, and are used again.</summary>
/// <typeparam name="TContainer">The root of the screen.</typeparam>
public abstract class MarkerWindow<TContainer, TMarker>(
    IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider, string container, string marker)
    : BaseWindow<TContainer>(prefabsProvider, uiRootProvider, container, false, null, marker)
    where TContainer : Component
    where TMarker : Component, IPooledMarker<TMarker>
{
    private const int InitialCapacity = 10;

    private ComponentPool<TMarker>? _pool;

    protected TMarker Take()
    {
        var taken = _pool!.Get();
        taken.SetPool(_pool);
        return taken;
    }

    protected override void OnWidgetInstantiate() => _pool = new ComponentPool<TMarker>(
        this.GetTemplate<TMarker>(GetResourceById(marker)), InitialCapacity, true, Widget.Transform).Fill();
}

/// <summary>Goes back to its pool by itself.</summary>
public interface IPooledMarker<T> where T : Component
{
    void SetPool(ComponentPool<T> pool);
}
