using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Battle;

/// <summary>
/// The arena's picture on a screen with a map. It comes a moment after it is asked for, and takes the place of the one before.
/// </summary>
internal sealed class MapPicture(IPrefabsProvider prefabsProvider) : IDisposable
{
    private SceneObject? _picture;
    private bool _isDisposed;

    /// <summary>The markers can be placed.</summary>
    public bool IsReady { get; private set; }

    /// <param name="name">Null for a map without a picture: it still has markers.</param>
    /// <param name="screen">Needs it for as long as it lives.</param>
    /// <param name="place">Where it goes.</param>
    /// <param name="show">Called with the new picture.</param>
    public async void Load(string? name, SceneObject screen, Transform place, Action<SceneObject> show)
    {
        if (string.IsNullOrEmpty(name))
        {
            IsReady = true;
            return;
        }

        try
        {
            if (_picture is { IsDestroyed: false }) _picture.DestroyNow();
            var template = await prefabsProvider.GetPrefabTask(name, screen);
            if (_isDisposed || template is null) return;
            _picture = template.Instantiate(place);
            show(_picture);
            IsReady = true;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>The picture itself goes with its screen.</summary>
    public void Dispose() => _isDisposed = true;
}
