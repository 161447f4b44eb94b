using Client.Tutorials;
using Tharn.Content;

namespace Client.Battle;

/// <summary>The rule of one hint: when it applies, and when the player has done what it asks. It rests once the hint is finished.</summary>
internal abstract class FlagUpdater(ITutorialModel tutorialModel, TutorialFlagType type)
{
    private readonly TutorialFlag? _flag = tutorialModel.GetFlag(type);

    protected bool IsShown => _flag is { IsShown: true };

    public void PostUpdate(in Situation situation)
    {
        if (_flag is not { Result: TutorialFlagResult.None }) return;
        _flag.CanBeShown = Applies(situation);
        if (!IsDone(situation)) return;
        _flag.CanBeShown = false;
        tutorialModel.SetFlagAsFinished(_flag, TutorialFlagResult.Completed);
    }

    /// <summary>Whether the hint is up and tells the player something untrue by now.</summary>
    public bool IsOutdated(in Situation situation) => IsShown && !IsTrue(situation);

    /// <summary>Asked first in each frame.</summary>
    protected virtual bool Applies(in Situation situation) => true;

    /// <summary>Also asked while the hint is not shown: nobody is told what they have found out alone.</summary>
    protected virtual bool IsDone(in Situation situation) => false;

    /// <summary>Of what the hint says. It may hold for longer than the moment in which the hint applies.</summary>
    protected virtual bool IsTrue(in Situation situation) => true;
}

/// <summary>A rule that remembers nothing from frame to frame.</summary>
internal sealed class PlainFlagUpdater(
    ITutorialModel tutorialModel, TutorialFlagType type, Predicate<Situation> applies, Predicate<Situation>? isDone = null,
    Predicate<Situation>? isTrue = null)
    : FlagUpdater(tutorialModel, type)
{
    protected override bool Applies(in Situation situation) => applies(situation);

    protected override bool IsDone(in Situation situation) => isDone?.Invoke(situation) ?? false;

    protected override bool IsTrue(in Situation situation) => isTrue?.Invoke(situation) ?? true;
}
