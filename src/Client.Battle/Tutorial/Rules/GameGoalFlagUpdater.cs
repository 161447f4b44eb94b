using Tharn.Content;

namespace Client.Battle;

/// <summary>Says now and then what wins, while there is a tower left to take: nobody reads what is always there.</summary>
internal sealed class GameGoalFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.GameGoal)
{
    private const double SecondsOfRest = 60;

    private double _restsUntil;

    protected override bool Applies(in Situation situation)
    {
        if (IsShown) _restsUntil = services.Clock.Time + SecondsOfRest;
        return services.Clock.Time >= _restsUntil && IsTrue(situation);
    }

    protected override bool IsTrue(in Situation situation) =>
        situation.IsConquest && situation.FindTower(static (now, tower) => !now.IsOwn(tower)) != 0;
}
