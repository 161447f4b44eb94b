namespace Session.Analytics;

/// <summary>Counts the seconds by how many frames they had: an average hides the ones in which the game stood still.</summary>
internal sealed class BucketCollector
{
    private const int MostFrames = 30;

    private readonly int[] _buckets = new int[MostFrames + 1];
    private long? _second;
    private int _frames;

    /// <summary>By the number of frames; the last one also holds all faster seconds.</summary>
    public ReadOnlySpan<int> Buckets => _buckets;

    /// <param name="time">Seconds.</param>
    public void RegisterFrame(double time)
    {
        var second = (long)Math.Ceiling(time);
        if (second > _second)
        {
            _buckets[0] += (int)(second - _second.Value - 1);
            _buckets[Math.Min(_frames, MostFrames)]++;
            _frames = 0;
        }

        _second = second;
        _frames++;
    }

    /// <summary>The time until the next frame belongs to no match, so it does not count as a standstill.</summary>
    public void Restart() => (_second, _frames) = (null, 0);

    public void Clear() => Array.Clear(_buckets);
}
