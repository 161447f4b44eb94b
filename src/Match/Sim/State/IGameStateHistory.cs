namespace Tharn.Sim;

/// <summary>Past states of a match by tick.</summary>
public partial interface IGameStateHistory
{
    /// <summary>What stands in the tick's place of the ring; its time tells which tick that really is.</summary>
    GameState Get(int tick);
}
