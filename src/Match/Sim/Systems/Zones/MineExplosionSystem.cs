/*
 * Detonates due mines on the server and clears them on a client. The server path deals damage in a
 * sphere around the mine and may leave a damage zone, which TemporaryDamageZoneSystem then works
 * through; the client path only deletes the player's own due mines.
 */
using Tharn.Common.Projectiles;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Blows up mines whose time has come.</summary>
public sealed class MineExplosionSystem(ITharnWorld world) : ExecutableSystem
{
    private readonly OverlapUtils _overlaps = new(world);

    public override void Execute(GameState gs)
    {
        for (var i = 0; i < gs.WorldState.MineList.Count; i++)
        {
            var (ownerId, mines) = gs.WorldState.MineList.At(i);
            // Backwards, because DeleteAt would otherwise make the loop skip the mine that moves
            // into the freed place.
            for (var j = mines.Count - 1; j >= 0; j--)
            {
                var mine = mines.CmpAt(j);
                if (gs.Time < mine.DetonationTick) continue;
                Detonate(gs, ownerId, mine);
                mines.DeleteAt(j);
            }
        }
    }

    /// <summary>On a client the player's own mines just go; what they did comes from the server.</summary>
    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (gs.WorldState.MineList[clientId] is not { } mines) return;
        for (var j = mines.Count - 1; j >= 0; j--)
        {
            if (gs.Time >= mines.CmpAt(j).DetonationTick) mines.DeleteAt(j);
        }
    }

    private void Detonate(GameState gs, uint ownerId, Mine mine)
    {
        var memberId = gs.WorldState.Avatar[ownerId]!.SelectedDropTeamMemberId;
        var rules = gs.RuleBook.DropTeamMine[memberId]!;
        // The mine's own bonus adds to the rule's value: 1 and 4 give a radius of 5. Damage is
        // summed alike.
        var radius = mine.FlatRadiusBonus + rules.ExplosionRadius;
        foreach (var hit in _overlaps.CollectUniqueTargetsInSphere(gs, ownerId, mine.Position, radius, hitWeakSpots: true))
        {
            DamageUtils.CreateDamage(
                gs, ownerId, hit.DamageTargetId, mine.FlatDamageBonus + rules.ExplosionDamage, rules.ExplosionDamageTypeIndex, 0, 0);
        }

        if (gs.RuleBook.DropTeamResidualDamageZonePerk[memberId] is not { } residue) return;
        var zone = gs.WorldState.DamageZoneList.Insert(ownerId).Add();
        // TemporaryDamageZoneSystem looks up the perk by this id, so it must be the key used
        // above.
        zone.DropTeamId = memberId;
        zone.Position = mine.Position;
        zone.DestructionTick = gs.Time + residue.LifeTime;
    }
}
