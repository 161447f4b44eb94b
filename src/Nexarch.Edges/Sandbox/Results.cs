using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Client.Domain.Model;

namespace Nexarch.Sandbox;

/// <summary>What a command did, and the player after it.</summary>
public sealed class SandboxCommandExecutionResult(Transaction transaction, PlayerSnapshotVersioned player)
{
    public Transaction Transaction { get; } = transaction;

    /// <summary>Those of the command itself; what hooks and tasks did beside it is in the transaction only.</summary>
    public IReadOnlyList<IEvent> Events { get; } =
        [.. transaction.Events.Where(envelope => envelope.Stage == OperationStage.HandleCommand).Select(envelope => envelope.Event)];

    public PlayerSnapshotVersioned Player { get; } = player;
}

/// <summary>What a receipt of the store granted, and the player after it.</summary>
public sealed record SandboxHandleReceiptResult(PlayerSnapshotVersioned Player, IReadOnlyList<IPurchaseTransaction> Purchases);
