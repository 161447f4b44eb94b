using Engine;
using Tharn.Common.Logger;

namespace Client.Sound;

/// <summary>Plays one sound at a time at the place of an object.</summary>
public sealed class AudioPlayer : IDisposable
{
    private ISoundInstance? _audioEvent;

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
            Release();
            _audioEvent = source.Runtime.Sound.Create(path);
            _audioEvent.Position = source.Transform.Position;
            _audioEvent.Start();
        }
        catch (Exception exception)
        {
            Log.Warning($"Exception playing event sound {path} {exception}");
        }
    }

    /// <summary>Stops whatever plays, with a fade.</summary>
    public void Stop()
    {
        try
        {
            Release();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception stopping event sound {exception}");
        }
    }

    public void Dispose() => Stop();

    private void Release()
    {
        var old = _audioEvent;
        _audioEvent = null;
        old?.Stop();
        old?.Release();
    }
}
