using Engine;

namespace Client.Battle;

/// <summary>On the template that a weapon names for its mines: the effects of one that lies, and of one that explodes.</summary>
public sealed class ExplosiveMine : Component
{
    public int Mine = -1;

    /// <summary>In its place for the player's own side, where that looks different.</summary>
    public int OwnMine = -1;
    public int Explosion = -1;
}
