using VX.Ads;

namespace Client.VideoAds;

public enum VideoAdShowState
{
    Init = 0,
    InProgress = 1,
    Success = 2,
    Error = 3,

    /// <summary>It was watched, and the backend has been asked for the reward.</summary>
    PostProcess = 4,
    Dispose = 5,
}

/// <summary>One showing of a video.</summary>
public interface IVideoAdInstance
{
    /// <summary>Joins the steps of this showing in the statistics.</summary>
    string Id { get; }

    string Placement { get; }

    VideoAdShowState State { get; set; }

    /// <summary>Why it failed.</summary>
    string? Result { get; set; }

    /// <summary>The player himself has closed it: there is nothing to explain.</summary>
    bool IsSkipped => Result == nameof(AdShowResult.Skipped);
}

/// <inheritdoc cref="IVideoAdInstance"/>
public sealed class VideoAdInstance(string placement) : IVideoAdInstance
{
    public string Id { get; } = Guid.NewGuid().ToString();

    public string Placement => placement;

    public VideoAdShowState State { get; set; }

    public string? Result { get; set; }
}
