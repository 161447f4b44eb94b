using System.Numerics;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Done when the player has walked some way.</summary>
internal sealed class RunningTutorialFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.Running)
{
    private Vector3? _lastPosition;
    private float _distance;

    protected override bool IsDone(in Situation situation)
    {
        if (services.Controls.MovementVectorNormalized == Vector2.Zero && services.Keyboard.Direction == Vector2.Zero) return false;
        _distance += Vector3.Distance(situation.Position, _lastPosition ?? situation.Position);
        _lastPosition = situation.Position;
        return _distance >= situation.Db.RunningDistance;
    }
}
