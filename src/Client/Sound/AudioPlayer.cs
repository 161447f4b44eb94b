using Engine;
using Tharn.Common.Logger;

namespace Client.Sound;

/// <summary>Plays one sound at a time at the place of an object.</summary>
public sealed class AudioPlayer : IDisposable
{
    private ISoundInstance? _audioEvent;
    private string? _path;

    public void Play(string? path, SceneObject source)
    {
        if (!AudioWrapper.GameplayAudioEnabled) return;
        if (string.IsNullOrEmpty(path))
        {
            Log.Error("Event name is null or empty!");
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
            Log.Warning($"Exception playing event sound {path} {exception}");
        }
    }

    /// <summary>Keeps what plays with an object that moves.</summary>
    public void Follow(SceneObject source)
    {
        if (_audioEvent is { IsPlaying: true }) _audioEvent.Position = source.Transform.Position;
    }

    /// <summary>Stops whatever plays, with a fade.</summary>
    public void Stop()
    {
        try
        {
            _audioEvent?.Stop();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception stopping event sound {exception}");
        }
    }

    public void Dispose()
    {
        Stop();
        _audioEvent?.Release();
        _audioEvent = null;
    }
}
