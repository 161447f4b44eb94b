using Tharn.Sim;

namespace Tharn.Net;

/// <summary>
/// A few samples of one player in the order of their ticks, for whoever takes them one by one rather than by tick as
/// <see cref="PlayerInputQueue"/> does.
/// </summary>
public sealed class PersonalInputQueue
{
    private const int MaxLength = 10;

    private readonly Queue<Sample> _queue = new(MaxLength + 1);
    private int _maxReceivedTick;
    private int _maxAppliedTick;

    public int Count => _queue.Count;

    /// <summary>The oldest, which stays.</summary>
    public Sample Head => _queue.Peek();

    /// <summary>Drops a sample that comes twice or after its turn, and the oldest when there are too many.</summary>
    public void Enqueue(Sample item)
    {
        if (item.PredictedTick > _maxReceivedTick)
        {
            _maxReceivedTick = item.PredictedTick;
            _queue.Enqueue(item);
        }
        else if (item.PredictedTick > _maxAppliedTick)
        {
            Insert(item);
        }

        if (_queue.Count > MaxLength) _queue.Dequeue();
    }

    public Sample Dequeue()
    {
        var oldest = _queue.Dequeue();
        _maxAppliedTick = oldest.PredictedTick;
        return oldest;
    }

    /// <summary>Sends the whole queue round once; the newest sample is always in it.</summary>
    private void Insert(Sample item)
    {
        var isPlaced = false;
        for (var left = _queue.Count; left > 0; left--)
        {
            var next = _queue.Dequeue();
            if (!isPlaced && next.PredictedTick >= item.PredictedTick)
            {
                if (next.PredictedTick > item.PredictedTick) _queue.Enqueue(item);
                isPlaced = true;
            }

            _queue.Enqueue(next);
        }
    }
}
