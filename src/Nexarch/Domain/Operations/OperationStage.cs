namespace Nexarch.Domain.Model;

/// <summary>Who started an operation on a player.</summary>
public enum OperationSource : byte
{
    Unknown = 0,
    ClientApi = 1,
    AdministrationPanel = 2,
    Job = 3,
    GameServerApi = 4,
    Matchmaking = 5,
}

/// <summary>The step of an operation that is running; stored with every event.</summary>
public enum OperationStage
{
    HandleCommand = 1,
    ResolveExperimentGroup = 2,
    HandleScheduledTask = 3,
    BeforeCommandExecuteHook = 4,
    HandleGameStatistics = 5,
    PreInitPlayer = 6,
    AfterCommandExecuteHook = 7,
    UpdateLastUsedCatalog = 8,
    GetMmInfo = 9,
    SendPushNotifications = 10,
    Migration = 11,
}
