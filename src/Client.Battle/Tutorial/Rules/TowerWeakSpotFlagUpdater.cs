using System.Numerics;
using Tharn.Content;

namespace Client.Battle;

/// <summary>
/// Marks the nearest whole weak spot of an enemy tower close by that nothing covers; done when the player has hurt the marked ones enough.
/// </summary>
internal sealed class TowerWeakSpotFlagUpdater(BattleTutorialServices services)
    : FlagUpdater(services.Model, TutorialFlagType.KillTowersWeakSpot)
{
    private const float MarkHeight = 7;

    private uint _targetId;
    private float _damageAmount;

    protected override bool Applies(in Situation situation)
    {
        var towerId = situation.FindTower(BattleFlags.IsEnemys, situation.Db.TowerRadius);
        (_targetId, var position) = FindWeakSpot(situation, towerId);
        var mark = services.Window.TowerWeakSpotTargetFlag;
        mark.Height = MarkHeight;
        mark.SetActive(_targetId != 0);
        if (_targetId != 0) mark.UpdateWidget(position, situation.Position, services.Camera.BattleCamera, true);
        // Once up it stays behind each pillar that the player passes, without the mark: else it would blink, and soon be given up.
        return (_targetId != 0 || (IsShown && towerId != 0)) && IsTrue(situation);
    }

    /// <summary>Before any other tower, the player would look for weak spots on that one.</summary>
    protected override bool IsTrue(in Situation situation) =>
        situation.World.CaptureTower[situation.FindTower(static (_, _) => true)] is { } tower && BattleFlags.IsEnemys(situation, tower);

    protected override bool IsDone(in Situation situation)
    {
        if (_targetId == 0) return false;
        foreach (var damage in situation.Model.NewOutgoingDamage)
        {
            if (damage.WeakSpotId == _targetId) _damageAmount += damage.Amount;
        }

        return situation.IsShareOfHealth(_targetId, _damageAmount, situation.Db.TowerWeakSpotDamagePercentage);
    }

    private (uint Id, Vector3 Position) FindWeakSpot(in Situation situation, uint towerId)
    {
        var (world, rules) = (situation.World, situation.Model.GameState.RuleBook);
        if (world.CaptureTower[towerId] is not { } tower) return default;
        // A tower's rows come in the order of its weak spots in the scene.
        var places = services.Map.Towers[rules.CaptureTower[tower.RulebookId]!.TowerIndex].Tower!.WeakSpots;
        var (nearest, best, index) = (default((uint, Vector3)), float.MaxValue, 0);
        foreach (var (id, spot) in world.TowerWeakSpot)
        {
            if (spot.TowerId != towerId) continue;
            var place = places[index++];
            var position = place.Transform.Position;
            var distance = Vector3.DistanceSquared(position, situation.Position);
            if (world.Health[id] is not { CurrentHealth: > 0 } || distance >= best) continue;
            // Its own collider covers its middle, but not the place that shots are aimed at.
            if (services.IsUncovered(place.Target?.Center ?? position)) (nearest, best) = ((id, position), distance);
        }

        return nearest;
    }
}
