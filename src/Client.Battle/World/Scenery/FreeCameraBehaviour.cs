using Engine;

namespace Client.Battle;

/// <summary>On a template that brings film makers a camera of its own. The game flies the battle's with <see cref="FreeCamera"/>.</summary>
public sealed class FreeCameraBehaviour : Component
{
    public Camera? Camera;
    public Transform? CameraHand;
}
