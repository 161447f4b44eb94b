using System.Numerics;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Points at a zone close by that hurts just now and that the player can see.</summary>
internal sealed class LavaFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.Lava)
{
    /// <summary>Above the middle of a zone, clear of the ground around it.</summary>
    private static readonly Vector3 Surface = new(0, 0.5f, 0);

    protected override bool Applies(in Situation situation)
    {
        var place = FindZone(situation);
        if (IsShown) services.Window.LavaFlagSetPosition(place ?? default, services.Camera.BattleCamera, place is not null);
        return place is not null;
    }

    private Vector3? FindZone(in Situation situation)
    {
        foreach (var zone in services.Map.DamageZones)
        {
            // It hurts while it is not active; before the first state of the match nobody knows.
            var position = zone.Transform.Position;
            var isNear = Vector3.Distance(position, situation.Position) <= situation.Db.DamageZoneRadius;
            if (zone.IsActive == false && isNear && IsInSight(position + Surface)) return position;
        }

        return null;
    }

    private bool IsInSight(Vector3 place) =>
        services.Camera.BattleCamera.WorldToViewport(place) is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 }
        && services.IsUncovered(place);
}
