using Client.View;
using Engine;
using Tharn.Sim.Systems;

namespace Client.Screens;

/// <summary>Starts or joins a match without the lobby.</summary>
public interface IDebugLauncherWindow : IExtendedWindow
{
    /// <summary>Server address and player name.</summary>
    UIMessage<string, string> CreateAndConnect { get; }

    UIMessage<string> RefreshRoomList { get; }

    /// <summary>Server address, room and player name.</summary>
    UIMessage<string, string, string> ConnectToRoom { get; }

    UIMessage<string> PlayLocal { get; }

    /// <param name="data">The server's list of games as it came.</param>
    void UpdateRoomList(string data);
}

public enum CheatWindowCategories
{
    Shared = 0,
    Game = 1,
    Meta = 2,
}

public enum CheatEndGameCommandType
{
    Draw = 0,
    Win = 1,
    Loss = 2,
}

/// <summary>Help for testers; it stays empty in released builds.</summary>
public interface ICheatWindow : IExtendedWindow
{
    ISharedCheatWindow Shared { get; }

    IGameCheatWindow Game { get; }

    IMetaCheatWindow Meta { get; }

    /// <summary>Where it is open: beside what works anywhere, it offers what works there.</summary>
    CheatWindowCategories Categories { get; set; }

    /// <summary>The panel is out, and wants the pointer.</summary>
    bool IsOpen { get; }
}

public interface ISharedCheatWindow
{
    UIMessage ExecuteFinishTutorialCommand { get; }

    UIMessage ExecuteNonFatalCrashCommand { get; }
}

public interface IGameCheatWindow
{
    UIMessage<CheatKillCommandType> ExecuteKillCheatCommand { get; }

    UIMessage<uint> ExecuteSetTokensCheatCommand { get; }

    UIMessage ExecuteHasteCheatCommand { get; }

    UIMessage<ushort> ExecuteTeleportToSpawnPointCheatCommand { get; }

    UIMessage<CheatEndGameCommandType> ExecuteEndGameCommand { get; }

    UIMessage<bool> ExecuteSetBotActiveCommand { get; }
}

public interface IMetaCheatWindow
{
    UIMessage RefreshProfile { get; }

    UIMessage Show3dProfile { get; }

    UIMessage Hide3dProfile { get; }

    UIMessage Show3dProfileTharn { get; }

    UIMessage<CheatPhotoData> MakeTharnPhoto { get; }

    UIMessage UpgradeFromMinimumToUp { get; }

    UIMessage UpgradeFromMinimumToUp5x { get; }

    UIMessage InvokePreRegPurchase { get; }

    UIMessage InvokeCheatPurchaseAnalytics { get; }
}

/// <summary>Whom a tester wants a photo of, by records of the content database, and where it is to be seen.</summary>
public sealed record CheatPhotoData(int TharnDbId, int ArmorDbId, int ScopeDbId, int AmmoDbId, int BarrelDbId, RawImage Image);
