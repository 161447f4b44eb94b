/*
 * Moves the lobby's camera between authored viewpoints, chosen by the number of creatures and the
 * largest size among them, and walks a creature in to its slot. The camera and the walk each have
 * a sequence of their own, so one can end while the other runs. Callers start a transition;
 * FollowTeam, run each frame, keeps the field of view in step with the window and starts a move
 * itself when the team needs another viewpoint. Both note the goal in _view, so a move under way
 * is not begun again.
 */
using System.Numerics;
using Engine;
using Tharn.Common.Logger;

namespace Client.Lobby;

public sealed partial class Lobby3DView
{
    private const float CameraSeconds = 4;
    private const float WalkSeconds = 3;
    private const float WalkDistance = 10;

    /// <summary>Metres a second at which an animator's speed is 1.</summary>
    private const float FullSpeed = 20;

    private static readonly int Speed = NameId.Of("Speed");

    private readonly SequenceSlot _cameraMoveSequence = new();
    private readonly SequenceSlot _walkSequence = new();
    /// <summary>
    /// Read from the camera once the scene has loaded, so that TurnCameraOn can put it back after
    /// the mask was emptied.
    /// </summary>
    private int _cullingMask;

    /// <summary>Where the camera is, or is going. Null before the team has been shown.</summary>
    private Transform? _view;
    private Vector3 _lastPos;

    public bool IsCameraMoving => _cameraMoveSequence.IsPlaying;

    public Camera? Camera => _lobbyBehaviour.IsAlive() ? _lobbyBehaviour.LobbyCamera : null;

    public void InitCameraBaseTransition(bool immediately)
    {
        if (Camera is not { } camera) return;
        var count = TeamSize;
        // An empty team would give slot index -1; after the error the view for two creatures,
        // index 1, is used.
        if (count == 0)
        {
            Log.Error("wrong arguments InitCameraBaseTransition slotCount = " + count);
            count = 2;
        }

        var target = _view = GetCameraTransformForSlot(count - 1);
        var start = immediately ? target : _lobbyBehaviour!.LobbyBasePosition;
        // A move still running would overwrite the pose set next.
        _cameraMoveSequence.Kill();
        (camera.Transform.LocalPosition, camera.Transform.LocalRotation) = (start.LocalPosition, start.LocalRotation);
        if (!immediately) MoveCamera(camera.Transform, target);
    }

    public void InitSlotFadeInTransition(int slotIndex)
    {
        // Counts from 0, and the first slot is refused too: only 1 to 4 can walk in.
        if (slotIndex is < 1 or >= SlotCount)
        {
            Log.Error("wrong arguments InitSlotFadeInTransition slot index = " + slotIndex);
            return;
        }

        if (Camera is not { } camera) return;
        StopMoves();
        MoveCamera(camera.Transform, _view = GetCameraTransformForSlot(slotIndex));
        WalkIn(_lobbyBehaviour!.Slots[slotIndex].Transform);
    }

    public void TurnCameraOff()
    {
        if (Camera is not { } camera) return;
        _lobbyBehaviour!.LastLook?.Keep();
        camera.CullingMask = 0;
    }

    public void TurnCameraOn()
    {
        if (Camera is not { } camera) return;
        _lobbyBehaviour!.LastLook?.Drop();
        camera.CullingMask = _cullingMask;
    }

    /// <summary>
    /// Spawn marks a slot as used before its model has loaded, so the camera may set off ahead of
    /// the creature.
    /// </summary>
    private int TeamSize => _tharnSlots.Count(static slot => slot.Used);

    /// <summary>Each frame: the window may have another shape, and the team another creature.</summary>
    private void FollowTeam()
    {
        if (Camera is not { } camera) return;
        var screen = Runtime.Current.Screen;
        // The cast keeps the fraction: 1920 by 1080 gives 1.78, not 1.
        camera.FieldOfView = _lobbyBehaviour!.Fov.At((float)screen.Width / screen.Height);
        // A change during a move waits until that has ended. An empty team would ask for index -1.
        if (_view is null || IsCameraMoving || TeamSize == 0) return;
        var view = GetCameraTransformForSlot(TeamSize - 1);
        if (view != _view) MoveCamera(camera.Transform, _view = view);
    }

    /// <summary>The largest creature up to the slot decides, also one that has left.</summary>
    private Transform GetCameraTransformForSlot(int slotIndex) =>
        _lobbyBehaviour!.GetCameraTargetPosition(slotIndex, _tharnSlots.Take(slotIndex + 1).Max(slot => slot.TharnSize));

    private void MoveCamera(Transform camera, Transform to) => _cameraMoveSequence.Restart()
        .MoveLocal(camera, to.LocalPosition, CameraSeconds)
        .At(0).RotateLocal(camera, to.LocalRotation, CameraSeconds);

    /// <summary>A slot that is under way arrives at once: where it stands is the only note of where it belongs.</summary>
    private void StopMoves()
    {
        _cameraMoveSequence.Kill();
        _walkSequence.Kill(complete: true);
    }

    private void WalkIn(Transform slot)
    {
        var end = slot.LocalPosition;
        slot.LocalPosition = end + new Vector3(0, 0, WalkDistance);
        // Taken after the shift, or the first frame would count the jump of 10 metres as speed.
        _lastPos = slot.Position;
        _walkSequence.Restart().MoveLocal(slot, end, WalkSeconds).Ease(EaseKind.OutQuad).OnUpdate(slot, ShowSpeed).OnComplete(slot, Arrive);
    }

    /// <summary>
    /// OutQuad sets off at 2 * 10 / 3, about 6.7 metres a second, so the animator gets about 0.33
    /// at first and less and less after that.
    /// </summary>
    private void ShowSpeed(Transform slot)
    {
        // Without time passed there is nothing to divide by; _lastPos stays, so the distance
        // counts in the next frame.
        if (slot.IsGone() || Runtime.Current.Clock.DeltaTime <= 0) return;
        var speed = Vector3.Distance(slot.Position, _lastPos) / Runtime.Current.Clock.DeltaTime / FullSpeed;
        _lastPos = slot.Position;
        // Looked up each frame, because the model may be put under the slot when the walk has
        // already begun.
        slot.GetComponentInChildren<AnimationExecutor>(true)?.Animator?.SetFloat(Speed, speed);
    }

    private static void Arrive(Transform slot)
    {
        if (slot.IsGone() || slot.GetComponentInChildren<AnimationExecutor>(true) is not { } executor) return;
        executor.Animator?.SetFloat(Speed, 0);
        executor.SetUp();
    }
}
