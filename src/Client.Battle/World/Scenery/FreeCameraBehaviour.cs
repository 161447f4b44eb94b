using Engine;

namespace Client.Battle;

/// <summary>The camera of film makers, and the hand that holds it.</summary>
public sealed class FreeCameraBehaviour : Component
{
    public Camera? Camera;
    public Transform? CameraHand;
}
