using System.Numerics;
using static Engine.Pose;

namespace Engine;

/// <summary>Poses all of an animal but the legs that carry it: hips, spine, neck, tail, arms or wings, each with its weight.</summary>
internal sealed class Trunk(Gait gait, RigBody body, Pose pose, float leg)
{
    /// <summary>Shots meet an animal's trunk where it rests. So many metres away from there it can still be hit where it is seen.</summary>
    private const float Farthest = 0.3f;

    /// <summary>How far trunk and tail turn in a sweep.</summary>
    private const float TrunkSweep = 0.15f, TailSweep = 1.6f;

    // Heavy bodies answer late and come to rest late.
    private readonly float _beat = 9.5f / MathF.Sqrt(MathF.Max(leg, 0.5f));

    // Each span of neck and tail runs after the one before it, so that a swing travels outwards like a wave.
    private readonly Spring[] _sideways = new Spring[body.Spans];
    private readonly Spring[] _upwards = new Spring[body.Spans];
    private Spring _surge;
    private Spring _reel;
    private Spring _drop;
    private float _tilt;
    private float _bank;

    /// <summary>Somebody may leave the lobby open for weeks: a float's sum would stand still after days.</summary>
    private double _time = gait.Turn % 64 * 3.7;

    /// <summary>1 for an animal that is too wide to fall on its side, and goes down on its belly.</summary>
    public float Sprawl { get; } = body.HalfWidth > leg * 0.7f ? 1 : 0;

    /// <summary>Nothing of it swings or leans any more.</summary>
    public void Rest()
    {
        (_surge, _reel, _drop, _tilt, _bank) = (default, default, default, 0, 0);
        Array.Clear(_sideways);
        Array.Clear(_upwards);
    }

    public void Push(Vector3 way)
    {
        _reel.Speed += way.X * 5;
        _surge.Speed -= way.Z * 5;
    }

    /// <param name="gain">Metres a second that it has yet to catch up with.</param>
    /// <param name="rise">Metres since the last frame.</param>
    /// <param name="seconds">Of the frame.</param>
    public void Feel(float gain, float rise, float seconds)
    {
        _surge.Follow(Math.Clamp(gain / body.Manner.Run, -1, 1), _beat, 0.42f, seconds);
        _reel.Follow(0, _beat, 0.4f, seconds);
        _drop.Shift(-rise, 0.22f * leg);
        _drop.Follow(0, _beat * 1.3f, 0.5f, seconds);
    }

    /// <param name="stride">Of this frame.</param>
    /// <param name="stand">How high the ground under the feet is.</param>
    public void Move(in Stride stride, float stand)
    {
        _time += stride.Seconds;
        var acting = new Acting(gait, _time);
        var breath = Sine(MathF.Tau * body.Manner.Breath) * stride.Alive;
        MoveHips(stride, acting, stand + (breath * 0.012f * leg));
        MoveNeck(stride, acting, breath);
        MoveTail(stride, acting);
        pose.Follow(body.Mount, Pitch(gait.Recoil * 0.03f));
        foreach (var limb in body.Limbs)
        {
            if (limb.Walks) continue;
            Swing(limb.First, 1, stride, acting);
            Swing(limb.First + 4, -1, stride, acting);
        }
    }

    /// <summary>
    /// The trunk bobs twice a stride, rolls and yaws once, leans into turns and lies along the slope. It stays behind when the animal
    /// starts and runs on when it stops; standing, it shifts its weight from side to side.
    /// </summary>
    private void MoveHips(in Stride stride, in Acting acting, float rise)
    {
        var (wave, going, run, fall, alive) = (stride.Wave, stride.Going, stride.Run, stride.Fall, stride.Alive);
        var reach = body.Length * 0.22f;
        var slope = MathF.Atan2(gait.GroundAt(new Vector3(0, 0, reach)) - gait.GroundAt(new Vector3(0, 0, -reach)), 2 * reach);
        _tilt += (Math.Clamp(slope, -0.6f, 0.6f) - _tilt) * MathF.Min(1, stride.Seconds * 6);
        _bank += (Math.Clamp(-stride.Turning * stride.Flow.Y * 0.035f, -0.3f, 0.3f) - _bank) * MathF.Min(1, stride.Seconds * 5);
        var (surge, reel) = (Math.Clamp(_surge.Place, -0.9f, 0.9f) * alive, Math.Clamp(_reel.Place, -0.8f, 0.8f) * alive);
        var sway = (MathF.Sin(wave) * 0.045f * going) + (Sine(0.6f) * 0.025f * (1 - going) * alive);
        var bob = -MathF.Cos((wave * 2) + 0.6f) * body.Manner.Bounce * going * float.Lerp(0.45f, 1, run);
        var sunk = (float.Lerp(0.02f, 0.07f, run) * going) + (MathF.Abs(surge) * 0.05f) + acting.Crouch;
        var at = pose.Bones[0].Rest + new Vector3(0, bob + rise + _drop.Place, 0)
            + (new Vector3((sway * (1 - (run * 0.6f))) + (reel * 0.16f), -sunk, acting.Lunge - (surge * 0.2f)) * leg);
        at = Vectors.MoveTowards(pose.Bones[0].Rest, at, Farthest);
        at.Y = float.Lerp(at.Y, (body.HalfWidth * float.Lerp(0.95f, 0.56f, Sprawl)) + gait.GroundAt(default), fall);
        at.X -= fall * (1 - Sprawl) * gait.FallSide * leg * 0.4f;
        pose.At[0] = at;
        var nose = (_tilt * 0.8f) + acting.Rear - (0.03f * run) + (MathF.Sin(wave * 2) * 0.02f * going) + (surge * 0.2f);
        var roll = sway + _bank - (reel * 0.3f) + (fall * float.Lerp(1.5f, 0.3f, Sprawl) * gait.FallSide);
        pose.Turn[0] = Roll(roll) * Pitch(nose) * Yaw((MathF.Sin(wave) * 0.07f * going) + (acting.Sweep * TrunkSweep * alive));
    }

    private void MoveNeck(in Stride stride, in Acting acting, float breath)
    {
        var (wave, going, fall, alive) = (stride.Wave, stride.Going, stride.Fall, stride.Alive);
        var necks = body.Spans - body.Chest + 1;
        // Whoever stands about looks around now and then: with the head, because shots meet the neck where it rests.
        var glance = Math.Clamp(Sine(0.43f) * Sine(0.71f) * 1.6f, -0.5f, 0.5f) * 0.6f * (1 - going);
        // The further behind it the weapon points, the more it watches its way: nobody turns his head from one shoulder to the other.
        var look = ((MathF.Sin(gait.AimYaw) * 0.8f) + (glance * 0.2f)) * alive;
        var nod = Math.Clamp(gait.AimPitch, -0.5f, 0.5f) * 0.5f * alive;
        var side = look + Math.Clamp(stride.Turning * 0.12f, -0.4f, 0.4f) + (fall * (1 - Sprawl) * gait.FallSide * -0.22f);
        var up = nod - (_surge.Place * 0.2f) - (_tilt * 0.5f * alive) - (stride.Run * (necks > 4 ? 0.1f : 0.03f))
            + (fall * float.Lerp(0.3f, -0.25f, Sprawl));
        for (var span = body.Hip; span < body.Chest; span++)
            pose.Follow(body.BoneOf(span), Yaw((-MathF.Sin(wave) * 0.05f * going) + (Math.Clamp(stride.Turning, -3, 3) * 0.04f)));
        for (var span = body.Chest; span < body.Spans; span++)
        {
            Pass(span, ref side, ref up, _beat * (1 + (necks * 0.35f)), 0.7f, stride.Seconds);
            var yaw = (side + acting.Shake - (MathF.Sin(wave) * 0.05f * going)) / necks;
            var pitch = ((up + acting.Neck) / necks) - (MathF.Sin((wave * 2) + 0.5f) * 0.018f * going) + (breath * 0.012f);
            pose.Follow(body.BoneOf(span), Yaw(yaw) * Pitch(pitch));
        }

        var tip = Roll(((Sine(0.9f) * 0.04f) + acting.Shake) * alive);
        var chin = (nod * 0.5f) + (MathF.Sin(wave * 2) * 0.02f * going) + acting.Chin;
        pose.Follow(body.Head, Yaw((look * 0.25f) + (glance * alive)) * Pitch(chin) * tip);
        var gape = (body.Manner.Gape * (1 + (0.3f * breath))) + (stride.Run * 0.06f) + (fall * 0.22f) + acting.Gape;
        pose.Follow(body.Jaw, Pitch(-Math.Clamp(gape, 0, 0.72f)));
    }

    private void MoveTail(in Stride stride, in Acting acting)
    {
        var (wave, going, run, sway) = (stride.Wave, stride.Going, stride.Run, body.Manner.Sway);
        var side = (acting.Sweep * TailSweep) + Math.Clamp(stride.Turning * -0.3f, -1.1f, 1.1f) + (_reel.Place * 0.4f)
            + (stride.Fall * (1 - Sprawl) * gait.FallSide * 0.14f);
        // The tail balances the chest, so that it doesn't go into the ground when that rises.
        var up = -(_surge.Place * 0.12f) - (_drop.Place / leg * 0.35f) + (stride.Fall * 0.16f);
        for (var span = body.Hip - 1; span >= 0; span--)
        {
            var outward = body.Hip - span;
            Pass(span, ref side, ref up, _beat * 2, 0.55f, stride.Seconds);
            var lash = (MathF.Sin(wave - (outward * 0.75f)) * sway * 0.16f * going)
                + (Sine(1.3f, -outward * 0.7f) * sway * 0.16f * (1 - going) * stride.Alive);
            var lift = -float.Lerp(0.015f, -0.025f, run) + (MathF.Sin((wave * 2) - (outward * 0.5f)) * 0.03f * going);
            pose.Follow(body.BoneOf(span), Yaw(lash + (side / body.Hip)) * Pitch(lift + ((up - (acting.Rear * 1.4f)) / body.Hip)));
        }
    }

    /// <summary>What swings by itself, whatever the animal does.</summary>
    private float Sine(float beat, float ahead = 0) => (float)Math.Sin((_time * beat) + ahead);

    /// <summary>A span follows the bend of the one before it, and hands on its own.</summary>
    private void Pass(int span, ref float side, ref float up, float beat, float calm, float seconds)
    {
        _sideways[span].Follow(side, beat, calm, seconds);
        _upwards[span].Follow(up, beat, calm, seconds);
        (side, up) = (_sideways[span].Place, _upwards[span].Place);
    }

    /// <summary>A limb that carries nothing.</summary>
    private void Swing(int bone, int side, in Stride stride, in Acting acting)
    {
        var swing = (MathF.Sin(stride.Wave) * side * 0.22f * stride.Going) + (Sine(1.1f, side) * 0.05f * stride.Alive);
        // Wings point back and open sideways; arms hang and are thrown forward.
        var isWing = pose.Bones[bone + 3].Rest.Z < pose.Bones[bone].Rest.Z;
        var open = acting.Spread + (stride.Run * 0.2f);
        var lift = isWing ? swing * 0.2f : (-swing * 0.6f) + (open * 0.7f) + (acting.Lunge * 3);
        pose.Follow(bone, Yaw(open * side * (isWing ? -0.6f : 0.4f)) * Pitch(lift + (_surge.Place * 0.3f)));
        pose.Follow(bone + 1, isWing ? Yaw(open * side * -0.6f) * Roll(open * side * 0.7f) : Pitch((0.25f * stride.Run) + (swing * 0.4f)));
        pose.Follow(bone + 2, Pitch(-0.15f - (swing * 0.3f)));
        pose.Follow(bone + 3, Pitch(-0.1f + (Sine(2.1f, side) * 0.08f * stride.Alive)));
    }
}
