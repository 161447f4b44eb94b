/*
 * Places a card with a film's id and length over the rectangle where the film would be. Open
 * instantiates the prefab under a canvas, and Show and Hide then reuse that one card by switching
 * its scene object on and off.
 */
using System.Globalization;
using System.Numerics;
using Client.Texts;
using Engine;
using VX.NativeServices;

namespace Client.PromoVideos;

/// <summary>Draws the stand-in for a film where a device would show it.</summary>
public sealed class VideoCard : Component, IVideoCard
{
    public const string FileName = "videocard.prefab";

    [Authored]
    private Text _name = null!;

    [Authored]
    private Text _time = null!;

    /// <param name="canvas">Lies above all screens.</param>
    public static VideoCard Open(ContentLibrary authored, Transform canvas)
    {
        var card = authored.Load<SceneObject>(FileName).Instantiate(canvas).GetComponent<VideoCard>()!;
        // What the device asks is above what it shows.
        card.Transform.SiblingIndex = 0;
        return card;
    }

    public void Show(Vector4 rect, string videoId, int seconds)
    {
        var screen = Runtime.Screen.Size;
        // Pixels count from the top and anchors from the bottom, so y is flipped: on a 1000x500
        // screen, (100, 50, 200, 100) gives anchors (0.1, 0.7) to (0.3, 0.9). A width of zero or
        // less fills the screen.
        var (first, last) = rect.Z > 0
            ? (new Vector2(rect.X, rect.Y) / screen, new Vector2(rect.X + rect.Z, rect.Y + rect.W) / screen)
            : (Vector2.Zero, Vector2.One);
        (Rect!.AnchorMin, Rect.AnchorMax) = (new(first.X, 1 - last.Y), new(last.X, 1 - first.Y));
        Rect.SizeDelta = Rect.AnchoredPosition = Vector2.Zero;
        _name.WriteTyped(videoId);
        // 125 seconds become "2:05".
        _time.Value = string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
        SceneObject.Active = true;
    }

    public void Hide() => SceneObject.Active = false;
}
