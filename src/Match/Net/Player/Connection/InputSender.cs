using System.Collections.Concurrent;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>
/// Carries the player's input to the server, each sample up to three times in case a message gets lost. Every message also says which
/// state the client has.
/// </summary>
internal sealed class InputSender(NetworkGameStateHistory stateHistory)
{
    public const int MaxSendInputCount = 3;

    /// <summary>From the main thread, which never waits.</summary>
    private readonly ConcurrentQueue<Sample> _new = new();

    /// <summary>What no later state has answered yet, oldest first; the network thread's.</summary>
    private readonly List<Sample> _sendBuffer = new(2 * MaxSendInputCount);

    public int SendCount { get; private set; }

    /// <summary>Samples that newer ones pushed out before the network thread took them.</summary>
    public int InputLost { get; private set; }

    public void AddInput(List<Sample> inputs)
    {
        foreach (var sample in inputs)
        {
            while (_new.Count >= MaxSendInputCount && _new.TryDequeue(out _)) InputLost++;
            _new.Enqueue(sample);
        }
    }

    public void SendRequest(NetworkWriter writer)
    {
        if (_new.IsEmpty) return;
        var lastTick = stateHistory.LastTick;
        for (var i = _sendBuffer.Count - 1; i >= 0; i--)
        {
            if (_sendBuffer[i].PredictedTick < lastTick) _sendBuffer.RemoveAt(i);
        }

        while (_new.TryDequeue(out var sample)) _sendBuffer.Add(sample);
        _sendBuffer.RemoveRange(0, Math.Max(0, _sendBuffer.Count - MaxSendInputCount));
        SendCount++;
        writer.Write(new InputRequest(_sendBuffer, lastTick), reliable: false);
    }
}
