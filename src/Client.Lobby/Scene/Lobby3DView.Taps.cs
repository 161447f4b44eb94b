/*
 * Finds the creature under a pressed point and plays its tap animation. Tap tests each living
 * model with IsSeenAt, which compares the point with the model's box as projected on the screen,
 * and of those hit takes the nearest to the camera. A press that hits none does nothing.
 */
using System.Numerics;
using Engine;

namespace Client.Lobby;

// Whom the player has pressed.

public sealed partial class Lobby3DView
{
    /// <summary>Of the box around a creature, from its middle: in its corners there is nothing of it.</summary>
    private const float PressedPart = 0.8f;

    public void Tap(Vector2 point)
    {
        if (Camera is not { } camera) return;
        _tharnInstanced.Where(model => model.IsAlive() && IsSeenAt(model, camera, point))
            .MinBy(model => camera.WorldToViewport(model!.Transform.Position).Z)
            ?.GetComponent<TharnLobbyBehaviour>()?.Play(LobbyTharnFx.PlayTapTharn);
    }

    private static bool IsSeenAt(SceneObject? model, Camera camera, Vector2 point)
    {
        if (model?.GetComponentInChildren<SkinnedMeshRenderer>() is not { } body) return false;
        var (least, most) = body.LocalBounds;
        // Inverted at first, so that the first corner replaces both.
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var corner = 0; corner < 8; corner++)
        {
            // The three bits of corner pick the sides: 5 is most X, least Y, most Z.
            var place = new Vector3(
                (corner & 1) == 0 ? least.X : most.X, (corner & 2) == 0 ? least.Y : most.Y, (corner & 4) == 0 ? least.Z : most.Z);
            var seen = camera.WorldToScreen(body.Transform.TransformPoint(place));
            // A point behind the camera has no usable place on the screen, so one such corner
            // rules the creature out.
            if (seen.Z < 0) return false;
            (low, high) = (Vector2.Min(low, new Vector2(seen.X, seen.Y)), Vector2.Max(high, new Vector2(seen.X, seen.Y)));
        }

        // 0 in the middle, 1 at the edge: between 100 and 300, a press at 270 gives 0.7 and hits,
        // one at 290 gives 0.9 and misses. A box without width gives NaN or infinity, which also
        // misses.
        var fromMiddle = Vector2.Abs(point - ((low + high) / 2)) * 2 / (high - low);
        return fromMiddle is { X: < PressedPart, Y: < PressedPart };
    }
}
