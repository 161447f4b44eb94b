/*
 * Sways the stick sideways, starting 42 left of its rest place.
 */
using System.Numerics;

namespace Client.Battle;

public sealed class MovestickHorizontalAnimation : MovestickAnimation
{
    private protected override Vector2 Start => new(-Way, 0);
}
