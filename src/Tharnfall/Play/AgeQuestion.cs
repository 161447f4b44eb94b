using Client.Startup;
using Engine;
using Engine.Desktop;

namespace Tharnfall.Play;

/// <summary>Plays the first scenes of a game that has a content host: the host may want to know how old the player is.</summary>
internal static class AgeQuestion
{
    /// <summary>Ends when the game may begin, or with the window.</summary>
    public static void Settle(Runtime runtime, string address)
    {
        var authored = ContentFiles.OpenAuthored();
        PictureImport.AddTo(authored);
        FirstTexts.Load(authored, runtime.Preferences);
        CoppaSceneController.ContentHost = address;
        EntryPointSceneController.CreateResourceProvider = _ => new DirectResourceProvider(authored, runtime);
        runtime.Content = authored;
        runtime.Scenes.Load("Start");
        runtime.RunUntil(() => runtime.Scenes.Active.Name == CoppaSceneController.RootSceneName);
        // The game opens the whole content, and gives it to its own.
        (runtime.Content, EntryPointSceneController.ResourceProvider) = (null, null);
    }
}
