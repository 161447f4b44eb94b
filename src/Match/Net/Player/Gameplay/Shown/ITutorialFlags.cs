using Tharn.Content;

namespace Tharn.Net.Gameplay;

/// <summary>A hint of the tutorial that the player has not finished.</summary>
public interface ITutorialFlag
{
    bool IsShown { get; }
}

/// <summary>The tutorial, as far as a match needs it.</summary>
public interface ITutorialFlags
{
    /// <summary>Null when there is nothing left to learn.</summary>
    ITutorialFlag? GetFlag(TutorialFlagType type);
}
