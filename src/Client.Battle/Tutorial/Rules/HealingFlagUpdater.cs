using Client.Tutorials;
using Tharn.Common;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Applies while a tower of the team heals the player; done when it has given back a good share.</summary>
internal sealed class HealingFlagUpdater(ITutorialModel tutorialModel) : FlagUpdater(tutorialModel, TutorialFlagType.Healing)
{
    private float? _healthAtStart;

    protected override bool Applies(in Situation situation)
    {
        var isHealing = situation is { Point.Contest: CaptureContestState.SingleTeam, HealthRatio: < 1 }
            && situation.IsOwn(situation.Point);
        _healthAtStart = isHealing ? _healthAtStart ?? situation.HealthRatio : null;
        return isHealing;
    }

    protected override bool IsDone(in Situation situation) => situation.HealthRatio - _healthAtStart >= situation.Db.HealingRatio;
}
