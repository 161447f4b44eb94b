namespace Tharn.Sim;

/// <summary>Fills a state from data that came from elsewhere.</summary>
public interface IDataUnpacker
{
    void Unpack(GameState state);
}

/// <summary>Lets a few lines of code fill it.</summary>
public sealed class DataUnpacker(Action<GameState> unpack) : IDataUnpacker
{
    public void Unpack(GameState state) => unpack(state);
}
