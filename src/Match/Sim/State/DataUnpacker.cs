namespace Tharn.Sim;

/// <summary>Fills a state from data that came from elsewhere.</summary>
public interface IDataUnpacker
{
    void Unpack(GameState state);
}

public sealed class DataUnpacker(Action<GameState> unpack) : IDataUnpacker
{
    public void Unpack(GameState state) => unpack(state);
}
