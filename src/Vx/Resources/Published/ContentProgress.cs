namespace VX.ResourceSystem;

/// <summary>What whoever waits for <see cref="PublishedContent"/> hears of a download, from any thread, and may say to it.</summary>
public sealed class ContentProgress : IDisposable
{
    private readonly CancellationTokenSource _stop = new();
    private volatile bool _mayPlay;
    private float _share = -1;

    /// <summary>Of what is missing here, from 0 to 1; null while nothing is downloaded.</summary>
    public float? Share => Volatile.Read(ref _share) is >= 0 and var share ? share : null;

    /// <summary>A whole game is here already: whoever does not want to wait for the newest may call <see cref="PlayNow"/>.</summary>
    public bool MayPlay => _mayPlay;

    internal CancellationToken Stop => _stop.Token;

    /// <summary>Ends the download; what has come of it is kept for the next one.</summary>
    public void PlayNow()
    {
        if (MayPlay) _stop.Cancel();
    }

    public void Dispose() => _stop.Dispose();

    internal void Begin(bool mayPlay)
    {
        _mayPlay = mayPlay;
        Report(0);
    }

    internal void Report(float share) => Volatile.Write(ref _share, share);
}
