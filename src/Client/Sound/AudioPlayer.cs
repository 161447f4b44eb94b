using Engine;
using Tharn.Common.Logger;

namespace Client.Sound;

/// <summary>Plays one sound at a time at the place of an object.</summary>
public sealed class AudioPlayer : IDisposable
{
    private const string NoName = "Event name is null or empty!";

    private ISoundInstance? _audioEvent;
    private string? _path;

    public void Play(string? path, SceneObject source)
    {
        if (!AudioWrapper.GameplayAudioEnabled) return;
        if (string.IsNullOrEmpty(path))
        {
            Log.Error(NoName);
            return;
        }

        try
        {
            // The same sound again needs no new instance: this runs for every shot.
            if (_audioEvent is null || path != _path)
            {
                _audioEvent?.Release();
                (_audioEvent, _path) = (source.Runtime.Sound.Create(path), path);
            }

            _audioEvent.Position = source.Transform.Position;
            _audioEvent.Start();
        }
        catch (Exception exception)
        {
            EngineLog.Warning($"Exception playing event sound {path} {exception}");
        }
    }

    /// <summary>Keeps what plays with an object that moves.</summary>
    public void Follow(SceneObject source)
    {
        if (_audioEvent is { IsPlaying: true }) _audioEvent.Position = source.Transform.Position;
    }

    /// <summary>Stops whatever plays, with a fade; the path only says who asks.</summary>
    public void Stop(string? path)
    {
        if (string.IsNullOrEmpty(path))
        {
            EngineLog.Error(NoName);
            return;
        }

        try
        {
            _audioEvent?.Stop();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception stopping event sound {path} {exception}");
        }
    }

    public void Dispose()
    {
        try
        {
            _audioEvent?.Stop();
            _audioEvent?.Release();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception stopping event on Dispose: {exception}");
        }

        _audioEvent = null;
    }
}
