using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Nexarch.Infrastructure;

/// <summary>A signed-in player, as the request layer knows them.</summary>
public interface IPlayerSession
{
    PlayerId PlayerId { get; }
}

/// <summary>
/// What is kept of a player between operations, so that most operations need not load anything. Operations of one player run one
/// after the other; nothing here is locked, but a second operation at the same time is refused.
/// </summary>
public sealed class PlayerState(IPlayerSession session)
{
    private int _operations;

    /// <summary>The cached aggregates hold this context; it leads them to the operation that is running.</summary>
    public PlayerReusableOperationContext ReusableContext { get; } = new();

    public Player? Player { get; private set; }

    public PlayerId PlayerId { get; } = session.PlayerId;

    public IPlayerSession Session { get; } = session;

    /// <summary>The stored version that the cached aggregates correspond to.</summary>
    public Option<PlayerDataVersion> Version { get; private set; }

    /// <summary>The catalog that the cached aggregates were made with.</summary>
    public Option<CatalogVersion> LastUsedCatalog { get; set; }

    /// <summary>The game's own models over the cached aggregates; they go when those go.</summary>
    public Dictionary<Type, object> DomainModels { get; } = [];

    internal HooksRest BeforeCommandHooks { get; } = new();

    internal HooksRest AfterCommandHooks { get; } = new();

    internal Player LoadedPlayer => Player ?? throw new NexarchException("Player field is null in PlayerState");

    public void AttachOperationContext(IOperationContext context) => ReusableContext.Attach(context);

    public void DetachOperationContext() => ReusableContext.Detach();

    public void SetPlayer(PlayerDataVersion version, Player player)
    {
        Version = Option.Some(version);
        Player = player;
    }

    /// <summary>Forgets the aggregates, so that the next operation loads the player again.</summary>
    public void DetachPlayer()
    {
        Player = null;
        Version = default;
        DomainModels.Clear();
        BeforeCommandHooks.End();
        AfterCommandHooks.End();
    }

    /// <summary>Everything that changes the player is told here.</summary>
    internal void Note(IEvent change)
    {
        BeforeCommandHooks.Note(change);
        AfterCommandHooks.Note(change);
    }

    /// <summary>Two operations at once would leave the player in a state that can't be loaded again.</summary>
    internal void BeginOperation()
    {
        if (Interlocked.CompareExchange(ref _operations, 1, 0) != 0)
            throw new InvalidOperationException($"Another operation is running on the same player (player_id={PlayerId})");
    }

    internal void EndOperation() => Volatile.Write(ref _operations, 0);

    public void UpdatePlayerVersion(PlayerDataVersion version) => Version = Option.Some(version);
}

/// <summary>Leads to one operation after the other, and to none in between.</summary>
public sealed class PlayerReusableOperationContext : ForwardingOperationContext
{
    private IOperationContext? _attached;

    protected override IOperationContext Delegate => _attached ?? throw new InvalidOperationException("No operation is running.");

    public void Attach(IOperationContext context) => _attached = context;

    public void Detach() => _attached = null;
}
