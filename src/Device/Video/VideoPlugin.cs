using System.Numerics;
using Engine;
using VX.NativeServices;

namespace VX.Video;

/// <summary>Opens the device's player for films, and tells what it does.</summary>
public sealed class VideoPlugin : IDisposable
{
    internal const string StateMessage = "VX.Video.State";

    private const float Aspect = 16f / 9;
    private const float Smallest = 0.01f;

    private readonly JniDispatcher _device;
    private readonly IDisposable _registration;

    public VideoPlugin(JniDispatcher device) => (_device, _registration) = (device, device.Messages.Register(StateMessage, Tell));

    public event Action<PlayerStatus>? OnPlayerStatusChanged;

    /// <summary>The largest part of the rectangle that a film fits; empty for one that has no room.</summary>
    /// <param name="rect">Left, top, width and height.</param>
    public static ViewRect AlignRectAspect(Vector4 rect)
    {
        var (x, y, width, height) = (Cut(rect.X), Cut(rect.Y), rect.Z, rect.W);
        if (MathF.Abs(width) < Smallest || MathF.Abs(height) < Smallest) return default;
        var (wide, high) = (Cut(height * Aspect), Cut(width / Aspect));
        if (width < wide) return new(x, y + Cut((height - high) * 0.5f), Cut(width), high);
        return height < high ? new(x + Cut((width - wide) * 0.5f), y, wide, Cut(height)) : new(x, y, Cut(width), Cut(height));
    }

    /// <summary>Where a rectangle of the game's screens lies, as <see cref="CreateYoutube"/> wants to know it.</summary>
    public static Vector4 GetArea(RectTransform rect)
    {
        var bounds = rect.ScreenBounds;
        return new(bounds.X, Runtime.Current.Screen.Height - bounds.W, bounds.Z - bounds.X, bounds.W - bounds.Y);
    }

    /// <param name="rect">Left, top, width and height in screen pixels; empty for the whole window.</param>
    /// <param name="onSuccess">Gets the player, on the main thread.</param>
    public void CreateYoutube(Vector4 rect, Action<IVideoPlayer>? onSuccess, Action<Exception>? onFailed) =>
        AndroidYoutubePlayer.CreateView(_device, AlignRectAspect(rect), onSuccess, onFailed);

    public void Dispose() => _registration.Dispose();

    private static int Cut(float number) => Numbers.ToInt32(number);

    /// <summary>VIDEO_CUED and Loading are names of the same kind. What is no state is nobody's business.</summary>
    private void Tell(string state)
    {
        if (state is not { Length: > 1 }) return;
        var name = char.ToUpperInvariant(state[0]) + state[1..].ToLowerInvariant().Replace("_", "", StringComparison.Ordinal);
        if (Enum.TryParse<PlayerStatus>(name, out var status) && Enum.IsDefined(status)) OnPlayerStatusChanged?.Invoke(status);
    }
}
