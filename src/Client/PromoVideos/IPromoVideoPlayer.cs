using System.Numerics;

namespace Client.PromoVideos;

public enum PromoVideoPlayerState
{
    None = 0,
    YoutubeLoading = 1,
    VideoLoading = 2,
    VideoPlay = 3,
    VideoPlaying = 4,

    /// <summary>Nobody will see a film any more. Whoever asked for it closes it.</summary>
    Error = 5,
}

/// <summary>Shows a short film about something that is sold.</summary>
public interface IPromoVideoPlayer
{
    PromoVideoPlayerState State { get; }

    /// <param name="rect">Left, top, width and height in screen pixels.</param>
    /// <param name="placement">Where the player has asked for it, for the statistics.</param>
    void PlayVideo(string url, Vector4 rect, string placement);

    void CloseVideo();
}
