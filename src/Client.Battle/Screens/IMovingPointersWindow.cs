using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

public interface IMovingPointersWindow : IExtendedWindow
{
    MovingPointer CreatePointer(MovingPointerType type);

    void ReturnPointer(MovingPointer pointer);
}

public interface IMovingPointerWidget
{
    void SetActive(bool active);

    void UpdatePosition(Vector3 targetPosition, Camera battleCamera);
}

/// <summary>Points from the edge of the screen at a target that the camera does not see.</summary>
public readonly record struct MovingPointer(IMovingPointerWidget? Widget, MovingPointerType Type, Camera? Camera)
{
    public static MovingPointer Empty => default;

    public bool IsEmpty => Type == MovingPointerType.None;

    public void Show(Vector3 targetPosition)
    {
        if (Widget is null || Camera is null) return;
        var isSeen = CameraUtils.CanSee(Camera, targetPosition);
        Widget.SetActive(!isSeen);
        if (!isSeen) Widget.UpdatePosition(targetPosition, Camera);
    }

    public void Hide() => Widget?.SetActive(false);
}

public enum MovingPointerType
{
    None = 0,
    PlayerMark = 1,
    EnemyMark = 2,
    Enemy = 3,
}
