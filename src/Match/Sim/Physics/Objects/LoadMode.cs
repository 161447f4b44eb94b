namespace Tharn.Sim.Physics.Objects;

/// <summary>What a creature body is loaded for.</summary>
public enum LoadMode
{
    GamePlay = 0,
    Offer = 1,
    Lobby = 2,
}
