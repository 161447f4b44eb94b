using Tharn.Sim;

namespace Tharn.Net;

public interface IInputHolder
{
    Sample Frame { set; }

    SpawnRequest? SpawnRequest { set; }
}

/// <summary>The newest input of a participant inside the process, until the match fetches it.</summary>
public sealed class InputHolder : IInputHolder
{
    private Sample _frame;

    public Sample Frame
    {
        get => _frame;
        set => _frame = value;
    }

    public SpawnRequest? SpawnRequest { get; set; }

    public void Reset() => SpawnRequest = null;

    public void SetTick(int tick)
    {
        _frame.PredictedTick = tick;
        _frame.VerifiedTick = tick + 1;
    }
}
