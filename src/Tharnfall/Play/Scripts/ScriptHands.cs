using System.Numerics;
using Engine;

namespace Tharnfall.Play;

/// <summary>Keyboard and mouse of a scripted player. Nothing is held longer than a frame unless it is asked for again.</summary>
internal sealed class ScriptHands(InputState input)
{
    private readonly HashSet<Key> _held = new((int)Key.Count);
    private Vector2 _position;
    private Vector2 _motion;

    public void Hold(Key key) => _held.Add(key);

    public void MoveMouse(Vector2 pixels) => _motion = pixels;

    public void Click(Component control)
    {
        var bounds = control.Rect!.ScreenBounds;
        _position = new Vector2(bounds.X + bounds.Z, bounds.Y + bounds.W) / 2;
        Hold(Key.MouseLeft);
    }

    /// <summary>Once a frame, where the devices report.</summary>
    public void Report()
    {
        for (var key = Key.None + 1; key < Key.Count; key++) input.SetKey(key, _held.Contains(key));
        input.MoveMouse(_position, _motion);
        _held.Clear();
        _motion = default;
    }
}
