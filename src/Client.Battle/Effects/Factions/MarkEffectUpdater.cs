using Client.View;
using Common.ECS;
using Tharn.Content;

namespace Client.Battle;

/// <summary>A mark shows on the marked and on the one who marks; nobody sees the latter on himself.</summary>
public sealed class MarkEffectUpdater(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : FactionEffectUpdaterBase<MarkEffectUpdater.MarkData>(spawnPlaces, fxPool, fxProvider)
{
    public override ITable GetTable() => State.WorldState.MarkOwner;

    public override bool HasEntityWithId(uint entityId, int entityIndex) => State.WorldState.MarkOwner.CmpAt(entityIndex).IsActive;

    public override CreationResult<MarkData> Factory(uint entityId, int entityIndex)
    {
        var target = GetViewElement(State.WorldState.MarkOwner.CmpAt(entityIndex).TargetId);
        return target with { MarkSourceFx = GetViewElement(entityId).MarkSourceFx };
    }

    public override void Update(uint entityId, int entityIndex, MarkData view)
    {
        var targetId = State.WorldState.MarkOwner.CmpAt(entityIndex).TargetId;
        Show(view.MarkApplicationFx, targetId, isTemporary: true);
        Show(view.MarkTargetFx, targetId);
        if (entityId != ClientId) Show(view.MarkSourceFx, entityId);
    }

    public override void Dispose(uint entityId, MarkData view)
    {
        Reset(view.MarkSourceFx);
        Reset(view.MarkTargetFx);
        Reset(view.MarkApplicationFx);
    }

    protected override MarkData CreateViewElement(FactionFxSettings settings) =>
        new(GetFxData(settings.MarkSource), GetFxData(settings.MarkTarget), GetFxData(settings.MarkApplication));

    public readonly record struct MarkData(FactionFx MarkSourceFx, FactionFx MarkTargetFx, FactionFx MarkApplicationFx);
}
