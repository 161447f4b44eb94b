using System.Numerics;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Points at a zone close by that hurts just now.</summary>
internal sealed class LavaFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.Lava)
{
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
            if (zone.IsActive == false && Vector3.Distance(position, situation.Position) <= situation.Db.DamageZoneRadius) return position;
        }

        return null;
    }
}
