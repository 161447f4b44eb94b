using System.Numerics;
using Common;
using Engine;

namespace Client.Battle;

/// <summary>Keys and mouse as the battle reads them. Update it before the views of a frame.</summary>
public sealed class KeyboardControls(InputState input)
{
    public Vector2 Rotation { get; private set; }

    public Vector2 Direction { get; private set; }

    /// <summary>For a free camera.</summary>
    public Vector3 Direction3D { get; private set; }

    public float ScrollWheel { get; private set; }

    public BitMask AbilityButtonPressedMask { get; private set; }

    public bool FireButtonPressed { get; set; }

    public void Update()
    {
        Direction = ReadDirection(Key.W, Key.A, Key.S, Key.D);
        var mask = 0u;
        if (input.WasPressed(Key.Space)) mask |= 1;
        if (input.WasPressed(Key.E)) mask |= 2;
        if (input.WasPressed(Key.Q)) mask |= 4;
        AbilityButtonPressedMask = new BitMask(mask);
        FireButtonPressed = input.IsDown(Key.F);
    }

    /// <param name="wasd">False for the arrow keys with the right shift and control.</param>
    public void Update(bool wasd)
    {
        var flat = wasd ? ReadDirection(Key.W, Key.A, Key.S, Key.D) : ReadDirection(Key.Up, Key.Left, Key.Down, Key.Right);
        var height = 0;
        if (input.IsDown(wasd ? Key.LeftShift : Key.RightShift)) height++;
        if (input.IsDown(wasd ? Key.LeftControl : Key.RightControl)) height--;
        Direction3D = new Vector3(flat.X, height, flat.Y);
        Rotation = input.MouseDelta;
        ScrollWheel = input.Wheel.Y;
    }

    private Vector2 ReadDirection(Key up, Key left, Key down, Key right) =>
        new(Value(right) - Value(left), Value(up) - Value(down));

    private int Value(Key key) => input.IsDown(key) ? 1 : 0;
}
