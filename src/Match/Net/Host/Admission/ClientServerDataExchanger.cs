using Tharn.Sim;

namespace Tharn.Net;

/// <summary>Where a match and somebody who plays in its process leave things for each other, without a connection.</summary>
public interface IClientServerDataExchanger
{
    /// <summary>What the player wants to do.</summary>
    InputHolder InputHolder { get; }

    /// <summary>The newest state of the match; null before the first.</summary>
    GameState? LastGameState { get; set; }
}

/// <inheritdoc cref="IClientServerDataExchanger"/>
public sealed class ClientServerDataExchanger : IClientServerDataExchanger
{
    public InputHolder InputHolder { get; } = new();

    public GameState? LastGameState { get; set; }
}
