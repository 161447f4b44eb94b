using Common.ECS;
using Tharn.Content;

namespace Client.Battle;

public sealed class RegenEffectUpdater(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : FactionEffectUpdaterBase<FactionFx>(spawnPlaces, fxPool, fxProvider)
{
    public override ITable GetTable() => State.WorldState.HealthRegen;

    public override bool HasEntityWithId(uint entityId, int entityIndex) =>
        State.WorldState.HealthRegen.CmpAt(entityIndex).IsActive && State.WorldState.Avatar[entityId] is not null
        && State.WorldState.Health[entityId] is { } health && health.CurrentHealth < health.MaxHealth;

    public override void Update(uint entityId, int entityIndex, FactionFx view) => Show(view, entityId);

    public override void Dispose(uint entityId, FactionFx view) => Reset(view);

    protected override FactionFx CreateViewElement(FactionFxSettings settings) => GetFxData(settings.HealthRegen);
}
