using Tharn.Common.RuleBook;

namespace Tharn.Sim.Systems;

/// <summary>Who hangs on one chain of electric arcs shares what others do to any of them.</summary>
public sealed class TeslaGunDamageDivisionPerkSystem : ExecutableSystem
{
    private readonly Pool<Chain> _pool = new(5);
    private readonly List<Chain> _chains = new(5);

    public override void Execute(GameState gs)
    {
        BuildChains(gs);
        if (_chains.Count == 0) return;
        var outgoing = gs.WorldState.OutgoingDamage;
        for (var i = 0; i < outgoing.Count; i++)
        {
            var (sourceId, hits) = outgoing.At(i);
            for (var k = hits.Count - 1; k >= 0; k--)
            {
                if (gs.RuleBook.DamageType.CmpAt(hits.CmpAt(k).DamageTypeIndex).SupportsTeslaSplitDamagePerk)
                    Share(gs, sourceId, hits.CmpAt(k));
            }
        }
    }

    private void BuildChains(GameState gs)
    {
        foreach (var chain in _chains) _pool.Release(chain);
        _chains.Clear();
        var emitterLists = gs.WorldState.ElectricArcEmitterList;
        for (var i = 0; i < emitterLists.Count; i++)
        {
            var (carrierId, emitters) = emitterLists.At(i);
            if (gs.WorldState.ElectricArcList[carrierId] is not { } arcs) continue;
            foreach (var emitter in emitters)
            {
                var count = Math.Min(emitter.BounceCount, arcs.Count);
                if (count <= 0 || gs.RuleBook.DropTeamTeslaGunPerk[emitter.DropTeamId] is not { } perk || perk.DamageDivisionRatio == 0)
                    continue;
                var chain = _pool.Get();
                chain.SourceId = emitter.OwnerId;
                chain.Perk = perk;
                chain.Members.Clear();
                chain.Members.Add(carrierId);
                for (var k = 0; k < count; k++) chain.Members.Add(arcs.CmpAt(k).TransformId);
                _chains.Add(chain);
            }
        }
    }

    /// <summary>The shares come in the next tick, and so are not shared again in this one.</summary>
    private void Share(GameState gs, uint sourceId, Common.WorldState.Damage damage)
    {
        foreach (var chain in _chains)
        {
            if (chain.SourceId == sourceId || !chain.Members.Contains(damage.TargetId)) continue;
            foreach (var memberId in chain.Members)
            {
                if (memberId == damage.TargetId) continue;
                var share = damage.Amount * chain.Perk.DamageDivisionRatio;
                DamageUtils.CreateDamage(gs, sourceId, memberId, share, chain.Perk.DamageTypeIndex, damage.AbilityId, delay: 1);
            }
        }
    }

    private sealed class Chain
    {
        public readonly List<uint> Members = new(6);
        public uint SourceId;
        public DropTeamTeslaGunPerk Perk = null!;
    }
}
