using Client.Screens;
using Client.Tutorials;

namespace Client.Cheats;

/// <summary>Does what testers ask of the client itself.</summary>
public sealed class SharedCheatUpdater(ISharedCheatWindow window, ITutorialModel? tutorialModel)
{
    public void Update()
    {
        if (window.ExecuteFinishTutorialCommand.TryGet()) tutorialModel?.FinishTutorial();
        // Shows that a fault costs one frame, and gets into the log.
        if (window.ExecuteNonFatalCrashCommand.TryGet()) throw new InvalidOperationException("Crashlytics test non-fatal exception");
    }
}
