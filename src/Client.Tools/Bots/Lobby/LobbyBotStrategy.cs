using Client.Lobby;
using Session.Models;

namespace Client.Tools;

/// <summary>Something that a load-test bot does between two matches. It decides anew on what the player has at that moment.</summary>
public abstract class LobbyBotStrategy
{
    /// <summary>What the backend was asked for.</summary>
    public int Commands { get; private protected set; }

    /// <summary>Those of them that the rules did not allow, or that got no answer.</summary>
    public int Refusals { get; private protected set; }

    /// <summary>Once a frame, until it answers true: nothing is left to do.</summary>
    public abstract bool Execute(IMetaData metaData);

    /// <summary>Those who stand in the team.</summary>
    protected static IEnumerable<TharnViewModel> GetDropTeam(IMetaData metaData, bool shuffle = true)
    {
        var team = metaData.Inventory.DropTeam.Where(slot => slot.State == SlotState.Full).Select(slot => slot.Content!);
        return shuffle ? team.Shuffle() : team;
    }

    /// <summary>Null where there is none.</summary>
    protected static T? PickAny<T>(IEnumerable<T> items) where T : class
    {
        var all = items.ToList();
        return all.Count == 0 ? null : all[Random.Shared.Next(all.Count)];
    }
}

/// <summary>A strategy of one command, or none.</summary>
public abstract class LobbyBotAsyncStrategy : LobbyBotStrategy
{
    private Task? _pendingTask;

    /// <summary>Whatever the rules refuse is over too; a fault of the program is thrown.</summary>
    public sealed override bool Execute(IMetaData metaData)
    {
        _pendingTask ??= ExecuteAsync(metaData);
        if (_pendingTask is { IsCompleted: false }) return false;
        var finished = _pendingTask;
        _pendingTask = null;
        finished?.GetAwaiter().GetResult();
        return true;
    }

    /// <summary>Null when there is nothing to do.</summary>
    protected abstract Task? ExecuteAsync(IMetaData metaData);

    /// <summary>Counts a command and its answer.</summary>
    protected async Task<bool> Send(Task<MetaResponse> command)
    {
        Commands++;
        var isSuccess = (await command).IsSuccess;
        if (!isSuccess) Refusals++;
        return isSuccess;
    }
}

/// <summary>A strategy of as many commands as it takes, one after the other.</summary>
public abstract class LobbyBotAsyncManyStrategy : LobbyBotAsyncStrategy
{
    /// <summary>Without a link every command fails at once, so the rest waits for the next stay in the lobby.</summary>
    protected sealed override async Task ExecuteAsync(IMetaData metaData)
    {
        foreach (var command in ExecuteManyAsync(metaData))
        {
            if (!await Send(command) && metaData.State != MetaState.Connected) return;
            // The models that the next decision reads take the player's new state when they are asked for.
            _ = metaData.Inventory;
        }
    }

    /// <summary>
    /// Runs on to the next command only when the last one was answered, so each decision sees the player as he is by then.
    /// </summary>
    protected abstract IEnumerable<Task<MetaResponse>> ExecuteManyAsync(IMetaData metaData);
}
