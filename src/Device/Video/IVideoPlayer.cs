namespace VX.Video;

/// <summary>A film that the device shows above the game. Each request tells how it went; a newer one of its kind takes its place.</summary>
public interface IVideoPlayer : IDisposable
{
    void Play(Action? onSuccess, Action<Exception>? onFailed);

    void Pause(Action? onSuccess, Action<Exception>? onFailed);

    /// <param name="autoPlay">Otherwise it is ready, and waits for <see cref="Play"/>.</param>
    void LoadVideo(string videoId, bool autoPlay, Action? onSuccess, Action<Exception>? onFailed);

    void SetFullscreen(bool fullscreen);

    void HideControls();
}

public enum PlayerStatus
{
    Unstarted = 0,
    Ended = 1,
    Playing = 2,
    Paused = 3,
    Buffering = 4,
    Cued = 5,
    Videocued = 6,
    Unknown = 7,
    Unloaded = 8,
    Loading = 9,
}

/// <summary>Whole pixels of the screen, from its upper left corner.</summary>
public readonly record struct ViewRect(int X, int Y, int Width, int Height)
{
    /// <summary>For the whole window.</summary>
    public bool IsEmpty => Width == 0 || Height == 0;
}
