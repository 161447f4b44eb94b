using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows each projectile that a <see cref="QueryUpdater{TViewData,TComponent}"/> finds for it.</summary>
public interface IQueryView<TViewData, TComponent>
    where TViewData : class
    where TComponent : struct, IComponentData
{
    /// <summary>Adds the view's own conditions.</summary>
    void InitQuery(IEntityQuery query);

    /// <summary>Null for a projectile that this view leaves alone.</summary>
    TViewData? Create(GameState gs, Entity entity, in TComponent component);

    void Update(GameState gs, Entity entity, in TComponent component, TViewData? data);

    void Destroy(TViewData? data);
}

/// <inheritdoc cref="IQueryView{TViewData,TComponent}"/>
public interface IQueryView<TViewData, TComponent1, TComponent2>
    where TViewData : class
    where TComponent1 : struct, IComponentData
    where TComponent2 : struct, IComponentData
{
    void InitQuery(IEntityQuery query);

    TViewData? Create(GameState gs, Entity entity, in TComponent1 component1, in TComponent2 component2);

    void Update(GameState gs, Entity entity, in TComponent1 component1, in TComponent2 component2, TViewData? data);

    void Destroy(TViewData? data);
}

/// <summary>The same for three.</summary>
public interface IQueryView<TViewData, TComponent1, TComponent2, TComponent3>
    where TViewData : class
    where TComponent1 : struct, IComponentData
    where TComponent2 : struct, IComponentData
    where TComponent3 : struct, IComponentData
{
    void InitQuery(IEntityQuery query);

    TViewData? Create(
        GameState gs, Entity entity, in TComponent1 component1, in TComponent2 component2, in TComponent3 component3);

    void Update(
        GameState gs, Entity entity, in TComponent1 component1, in TComponent2 component2, in TComponent3 component3, TViewData? data);

    void Destroy(TViewData? data);
}
