using Tharn.Common;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Points at a tower close by that nobody holds; done when the player stands where one is being taken.</summary>
internal sealed class NeutralPointFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.NeutralPoint)
{
    protected override bool Applies(in Situation situation)
    {
        var place = situation.World.CTransform[situation.FindTower(BattleFlags.IsNeutral, situation.Db.TowerRadius)];
        if (IsShown && !IsDone(situation))
            services.Window.NeutralPointSetPosition(place?.Position ?? default, services.Camera.BattleCamera, place is not null);
        return place is not null;
    }

    protected override bool IsDone(in Situation situation) => situation.Point is { State: CapturePointState.Capturing };
}
