using System.Diagnostics;
using Client.Battle;
using Client.Cheats;
using Engine;

namespace Client.Tools;

/// <summary>Starts the program anew: what survives scenes would otherwise run on beside its successor.</summary>
public sealed class ReturnToGame : CheatsGroup
{
    public override void RegisterCheats() => CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "Restart", _ => RestartGame());

    private static void RestartGame()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!);
        foreach (var argument in Environment.GetCommandLineArgs().Index())
        {
            // The first one is the program itself, which a host of its own has to be told.
            if (argument.Index > 0 || Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet")
                start.ArgumentList.Add(argument.Item);
        }

        AppDomain.CurrentDomain.ProcessExit += (_, _) => Process.Start(start)?.Dispose();
        Runtime.Current.Quit();
    }
}

/// <summary>Takes the other developers' panels away, and brings them back.</summary>
public sealed class ToggleDebugUI : CheatsGroup
{
    private Component[] _panels = [];

    public override void RegisterCheats() => CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "Toggle Cheats", _ =>
    {
        _panels = [.. _panels.Where(static panel => panel.IsAlive()).Union(Find())];
        foreach (var panel in _panels) panel.SceneObject.Active = !panel.SceneObject.Active;
    });

    private static IEnumerable<Component> Find() =>
        new Component?[] { Runtime.Current.Scenes.FindComponent<CheatScreen>(true),
            Runtime.Current.Scenes.FindComponent<NetworkDebuggingWidget>(true) }
            .OfType<Component>();
}

/// <summary>Has its place in the menu, and nothing behind it.</summary>
public sealed class ToggleLogs : CheatsGroup
{
    public override void RegisterCheats() => CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "Toggle Logs", static _ => { });
}
