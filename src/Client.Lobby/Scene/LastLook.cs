using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// What a camera saw last, as a still picture behind the screens that lie over it: nothing moves behind their words, and they cost next
/// to nothing to draw. It steps aside wherever another camera shows something.
/// </summary>
public sealed class LastLook : Component
{
    /// <summary>Drawn larger, it is a little soft, as what lies behind a screen should be.</summary>
    private const int Height = 450;

    public Camera Camera = null!;
    public CoveringPicture Frame = null!;
    public RawImage Picture = null!;

    private RenderTexture? _look;
    private int _cullingMask;
    private bool _isKept;
    private bool _isDue;

    /// <summary>The camera is about to be turned off.</summary>
    public void Keep()
    {
        if (!_isKept) (_cullingMask, _isKept, _isDue) = (Camera.CullingMask, true, true);
    }

    public void Drop() => _isKept = Picture.Enabled = false;

    protected override void OnLateUpdate()
    {
        if (!_isKept) return;
        Picture.Enabled = Runtime.Tracked<Camera>() is [var only] && only == Camera;
        if (Picture.Enabled && _isDue) Take();
    }

    private void Take()
    {
        _isDue = false;
        var width = (int)(Height * Camera.Aspect);
        if (_look?.Width != width) _look = new RenderTexture(width, Height);
        (Camera.Target, Camera.CullingMask) = (_look, _cullingMask);
        Camera.Render();
        (Camera.Target, Camera.CullingMask) = (null, 0);
        (Picture.Texture, Frame.Aspect) = (_look, Camera.Aspect);
    }
}
