/*
 * Sways the stick up and down, starting 42 above its rest.
 */
using System.Numerics;

namespace Client.Battle;

public sealed class MovestickVerticalAnimation : MovestickAnimation
{
    private protected override Vector2 Start => new(0, Way);
}
