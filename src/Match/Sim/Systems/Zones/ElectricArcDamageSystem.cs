using Tharn.Common.Logger;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>
/// Leads the current of a tesla gun from the creature it hits to that creature's team mates nearby. All shooters on one creature share
/// one path; a longer contact reaches further along it.
/// </summary>
public sealed class ElectricArcDamageSystem(ITharnWorld world, IEffectFactory effects) : ExecutableSystem
{
    private readonly List<uint> _notDamagedYetCache = new(6);
    private readonly List<ArcNodeChange> _pathChanges = new(12);

    private enum ChangeType
    {
        Unchanged = 0,
        Added = 1,
        Removed = 2,
    }

    private readonly record struct ArcNodeChange(uint TargetId, ChangeType Type);

    public override void Execute(GameState gs)
    {
        var emitterLists = gs.WorldState.ElectricArcEmitterList;
        for (var i = emitterLists.Count - 1; i >= 0; i--)
        {
            var (sourceId, emitters) = emitterLists.At(i);
            var arcs = gs.WorldState.ElectricArcList.Insert(sourceId);
            UpdateEmitters(gs, sourceId, emitters, arcs);
            if (emitters.Count == 0)
            {
                emitterLists.Delete(sourceId);
                gs.WorldState.ElectricArcList.Delete(sourceId);
                continue;
            }

            if (gs.RuleBook.DropTeamTeslaGun[emitters.CmpAt(0).DropTeamId] is not { } gun)
            {
                Log.Error("Can't find DropTeamTeslaGun on " + sourceId);
                continue;
            }

            BuildPath(gs, sourceId, emitters, arcs, gun.BounceRadius);
            foreach (var emitter in emitters) Discharge(gs, sourceId, emitter, gun);
            ApplyChanges(arcs);
        }
    }

    private void UpdateEmitters(GameState gs, uint sourceId, ComponentList<ElectricArcEmitter> emitters, ComponentList<ElectricArc> arcs)
    {
        for (var i = emitters.Count - 1; i >= 0; i--)
        {
            var emitter = emitters.CmpAt(i);
            if (emitter.WorkTillTick < gs.Time || gs.WorldState.CTransform[sourceId] is null)
            {
                SetPerkEffects(gs, sourceId, emitter.DropTeamId, isOn: false);
                for (var k = 0; k < Math.Min(emitter.BounceCount, arcs.Count); k++)
                    SetPerkEffects(gs, arcs.CmpAt(k).TransformId, emitter.DropTeamId, isOn: false);
                emitters.DeleteAt(i);
                continue;
            }

            emitter.Bounced = gs.Time >= emitter.BounceCountIncreaseTick;
            if (!emitter.Bounced) continue;
            emitter.BounceCount++;
            emitter.BounceCountIncreaseTick += gs.RuleBook.DropTeamTeslaGun[emitter.DropTeamId]?.BounceAddTime ?? 1;
        }
    }

    private void BuildPath(
        GameState gs, uint sourceId, ComponentList<ElectricArcEmitter> emitters, ComponentList<ElectricArc> arcs, float radius)
    {
        _notDamagedYetCache.Clear();
        foreach (var id in gs.WorldState.Avatar.Ids)
        {
            if (id != sourceId && gs.WorldState.CTransform[id] is not null && !AvatarHelpers.AreTeamsDifferent(gs, sourceId, id)
                && gs.WorldState.EffectModifiers[id] is { Invisible: false })
            {
                _notDamagedYetCache.Add(id);
            }
        }

        var hops = 0;
        foreach (var emitter in emitters) hops = Math.Max(hops, emitter.BounceCount);

        _pathChanges.Clear();
        var old = 0;
        var from = Center(gs, sourceId);
        for (var hop = 0; hop < hops; hop++)
        {
            var nearest = FindNearest(gs, from, radius);
            if (nearest < 0) break;
            var targetId = _notDamagedYetCache[nearest];
            _notDamagedYetCache.RemoveAt(nearest);
            from = Center(gs, targetId);

            while (old < arcs.Count && arcs.CmpAt(old).TransformId != targetId)
                _pathChanges.Add(new ArcNodeChange(arcs.CmpAt(old++).TransformId, ChangeType.Removed));
            _pathChanges.Add(new ArcNodeChange(targetId, old < arcs.Count ? ChangeType.Unchanged : ChangeType.Added));
            if (old < arcs.Count) old++;
        }

        while (old < arcs.Count) _pathChanges.Add(new ArcNodeChange(arcs.CmpAt(old++).TransformId, ChangeType.Removed));
    }

    private int FindNearest(GameState gs, Vector3 from, float radius)
    {
        var nearest = -1;
        var best = radius * radius;
        for (var i = 0; i < _notDamagedYetCache.Count; i++)
        {
            var center = Center(gs, _notDamagedYetCache[i]);
            var distance = Vector3.DistanceSquared(from, center);
            if (distance >= best || world.IsTargetObscured(from, center, LayerIds.GeometryShieldsAndWallsMask)) continue;
            best = distance;
            nearest = i;
        }

        return nearest;
    }

    private Vector3 Center(GameState gs, uint id)
    {
        var bodyIndex = gs.WorldState.Avatar[id]?.BodyIndex ?? -1;
        return bodyIndex >= 0 && bodyIndex < world.Tharns.Count && world.Tharns[bodyIndex] is IInteractiveCollider body
            ? body.Center
            : gs.WorldState.CTransform[id]!.Position;
    }

    /// <summary>Each hop carries less than the one before.</summary>
    private void Discharge(GameState gs, uint sourceId, ElectricArcEmitter emitter, Common.RuleBook.DropTeamTeslaGun gun)
    {
        if (emitter.CreationTick == gs.Time) SetPerkEffects(gs, sourceId, emitter.DropTeamId, isOn: true);
        var hop = 0;
        var reachedBefore = emitter.BounceCount - (emitter.Bounced ? 1 : 0);
        foreach (var change in _pathChanges)
        {
            if (emitter.BounceCount < 0 || hop > emitter.BounceCount) break;
            if (change.Type == ChangeType.Removed)
            {
                SetPerkEffects(gs, change.TargetId, emitter.DropTeamId, isOn: false);
                continue;
            }

            hop++;
            if (change.Type == ChangeType.Added || hop > reachedBefore) SetPerkEffects(gs, change.TargetId, emitter.DropTeamId, isOn: true);
            var amount = emitter.AccumulatedDamage * MathF.Pow(gun.BounceDamageCoef, hop);
            DamageUtils.CreateDamage(gs, emitter.OwnerId, change.TargetId, amount, gun.BounceDamageTypeIndex, 0, 1);
        }

        emitter.AccumulatedDamage = 0;
    }

    private void ApplyChanges(ComponentList<ElectricArc> arcs)
    {
        var index = 0;
        foreach (var change in _pathChanges)
        {
            if (change.Type == ChangeType.Removed)
            {
                arcs.DeleteAt(index);
                continue;
            }

            if (change.Type == ChangeType.Added) arcs.Add().TransformId = change.TargetId;
            index++;
        }
    }

    private void SetPerkEffects(GameState gs, uint targetId, uint memberId, bool isOn)
    {
        if (gs.RuleBook.DropTeamTeslaGunPerk[memberId] is not { } perk) return;
        foreach (var rulesId in (ReadOnlySpan<uint>)[perk.SlowDivisionEffectId, perk.VulnerabilityDivisionEffectId])
        {
            if (rulesId == 0) continue;
            if (isOn) effects.CreateEffect(gs, targetId, rulesId, 0, 0);
            else effects.RemoveEffect(gs, targetId, rulesId);
        }
    }
}
