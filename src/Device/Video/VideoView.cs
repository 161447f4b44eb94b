using System.Numerics;
using Engine;
using VX.NativeServices;

namespace VX.Video;

/// <summary>Shows a film where its own rectangle is, or in the whole window. The back key ends what fills the window.</summary>
public sealed class VideoView : Component
{
    public bool FullScreen;
    public bool AutoPlay;
    public string VideoId = "";

    private readonly VideoPlugin? _plugin = SceneDevice.Current?.Videos;
    private IVideoPlayer? _videoPlayer;

    public void LoadVideo(string videoId) => _plugin?.CreateYoutube(GetRect(), player =>
    {
        Close();
        if (IsDestroyed)
        {
            player.Dispose();
            return;
        }

        _videoPlayer = player;
        player.LoadVideo(videoId, AutoPlay, null, EngineLog.Report);
        if (!FullScreen) _plugin.OnPlayerStatusChanged += LeaveAtEnd;
    }, EngineLog.Report);

    public void Play() => _videoPlayer?.Play(null, EngineLog.Report);

    public void Pause() => _videoPlayer?.Pause(null, EngineLog.Report);

    public void Close()
    {
        _videoPlayer?.Dispose();
        _videoPlayer = null;
        if (_plugin is not null) _plugin.OnPlayerStatusChanged -= LeaveAtEnd;
    }

    protected override void OnStarted()
    {
        if (VideoId.Length > 0) LoadVideo(VideoId);
    }

    protected override void OnUpdate()
    {
        if (_videoPlayer is null || !Runtime.Input.WasPressed(Key.Escape)) return;
        if (FullScreen) Close();
        else _videoPlayer.SetFullscreen(false);
    }

    protected override void OnDestroyed() => Close();

    private void LeaveAtEnd(PlayerStatus status)
    {
        if (status == PlayerStatus.Ended) _videoPlayer?.SetFullscreen(false);
    }

    private Vector4 GetRect() => FullScreen || Rect is not { } rect ? default : VideoPlugin.GetArea(rect);
}
