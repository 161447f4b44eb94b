using System.Numerics;
using Common;
using Engine;

namespace Client.Battle.Tests;

public sealed class KeyboardTests
{
    [Fact]
    public void KeysAreControls()
    {
        var keys = new InputState();
        var controls = new KeyboardControls(keys);
        foreach (var key in (ReadOnlySpan<Key>)[Key.W, Key.D, Key.F, Key.E, Key.RightControl, Key.Left]) keys.SetKey(key, true);
        keys.MoveMouse(default, new Vector2(3, 4));
        controls.Update();
        controls.Update(wasd: false);
        Assert.Equal(Vector2.One, controls.Direction);
        Assert.Equal(new Vector3(-1, -1, 0), controls.Direction3D);
        Assert.Equal(new Vector2(3, 4), controls.Rotation);
        Assert.True(controls.FireButtonPressed);
        Assert.Equal(new BitMask(2), controls.AbilityButtonPressedMask);
    }
}
