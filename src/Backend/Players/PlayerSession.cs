using Nexarch.Infrastructure;

namespace Backend.Players;

/// <summary>Names the player whom operations are about.</summary>
internal sealed record PlayerSession(PlayerId PlayerId) : IPlayerSession;
