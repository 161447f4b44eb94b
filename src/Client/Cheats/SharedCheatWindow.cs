using Client.Screens;
using Client.View;

namespace Client.Cheats;

/// <summary>Turns presses of the cheats that need no match into messages.</summary>
internal sealed class SharedCheatWindow : ISharedCheatWindow
{
    public UIMessage ExecuteFinishTutorialCommand { get; } = new();

    public UIMessage ExecuteNonFatalCrashCommand { get; } = new();

    public void Attach(CheatScreen.SharedCheats buttons)
    {
        buttons.FinishTutorial.Clicked.AddListener(ExecuteFinishTutorialCommand.Set);
        buttons.NonFatalCrashCommandButton.Clicked.AddListener(ExecuteNonFatalCrashCommand.Set);
    }
}
