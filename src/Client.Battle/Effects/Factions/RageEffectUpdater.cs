using Common.ECS;
using Tharn.Content;

namespace Client.Battle;

public sealed class RageEffectUpdater(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : FactionEffectUpdaterBase<FactionFx>(spawnPlaces, fxPool, fxProvider)
{
    public override ITable GetTable() => State.WorldState.Rage;

    public override bool HasEntityWithId(uint entityId, int entityIndex) => State.WorldState.Rage.CmpAt(entityIndex).IsActive;

    public override void Update(uint entityId, int entityIndex, FactionFx view) => Show(view, entityId);

    public override void Dispose(uint entityId, FactionFx view) => Reset(view);

    protected override FactionFx CreateViewElement(FactionFxSettings settings) => GetFxData(settings.Rage);
}
