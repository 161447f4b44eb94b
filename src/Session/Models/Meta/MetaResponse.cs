using System.Diagnostics.CodeAnalysis;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Squads;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Sandbox;
using Tharn.Meta;

namespace Session.Models;

/// <summary>An answer that says by itself whether it is a good one.</summary>
public interface IResponseStatus
{
    bool IsSuccess { get; }
}

/// <summary>The backend's answer to a command.</summary>
/// <param name="Player">As the command has left him; after a failure as he was, or null if nobody is signed in.</param>
public sealed record MetaResponse(TharnPlayerSnapshot? Player) : IResponseStatus
{
    /// <summary>The message when no answer came: nobody knows what became of the command.</summary>
    public const string Timeout = "Request timeout";

    public static readonly MetaResponse Failure = new(Player: null) { IsSuccess = false };

    [MemberNotNullWhen(true, nameof(Player))]
    public bool IsSuccess { get => field && Player is not null; init; } = true;

    /// <summary>No answer came: the order may have been carried out all the same.</summary>
    public bool IsLost { get; init; }

    /// <summary>What the command itself did.</summary>
    public IReadOnlyCollection<IEvent> Events { get; init; } = [];

    /// <summary>Null where no command was sent.</summary>
    public Transaction? Transaction { get; init; }

    /// <summary>What a receipt has brought; empty when it had been handled before.</summary>
    public IReadOnlyList<IPurchaseTransaction> PurchaseTransactions { get; init; } = [];

    /// <summary>What the game's rules had against it; null for failures that only the log understands.</summary>
    public string? ErrorMessage { get; init; }
}

public enum MetaSquadErrors
{
    NoError = 0,
    UnknownError = 1,
    SquadCreationOnCooldown = 2,
    SquadNotExist = 3,
    SquadLobbyIdMismatch = 4,
    SquadIsFull = 5,
    PlayerIsNotSquadMember = 6,
    InvalidSquadVersion = 7,
}

/// <summary>The answer to whatever concerns a squad. A refusal is a successful answer with an error to tell the player.</summary>
public sealed record MetaSquadResponse : IResponseStatus
{
    public bool IsSuccess => ErrorType != MetaSquadErrors.UnknownError;

    public MetaSquadErrors ErrorType { get; init; }

    public bool WithError => ErrorType != MetaSquadErrors.NoError;

    /// <summary>The link was lost before the answer came.</summary>
    public bool IsLost { get; init; }

    /// <summary>From <see cref="IMetaData.UpdateSquad"/>.</summary>
    public IReadOnlyCollection<ISquadEvent> Events { get; init; } = [];

    /// <summary>From <see cref="IMetaData.CreateMatchmakingTicket"/>.</summary>
    public string TicketId { get; init; } = "";
}
