using Nexarch.Common;

namespace Nexarch.Domain.Model.Squads.Exceptions;

/// <summary>The player created another squad a moment ago.</summary>
public sealed class SquadCreationOnCooldownException : NexarchException;

/// <summary>There is no such squad, or no longer.</summary>
public sealed class SquadNotExistException : NexarchException;

/// <summary>Only members can do this.</summary>
public sealed class PlayerIsNotSquadMemberException : NexarchException;

/// <summary>The squad has as many members as it may have.</summary>
public sealed class SquadIsFullException : NexarchException;

/// <summary>The members of the squad are in another lobby.</summary>
public sealed class SquadLobbyIdMismatchException : NexarchException;

/// <summary>A client's squad and the backend's went apart.</summary>
public sealed class InvalidSquadVersionException(string message) : NexarchException(message);
