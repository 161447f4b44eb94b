using System.Numerics;
using Engine;

namespace Tharnfall.Play;

/// <summary>
/// Turns a view as people do with a mouse: a flick to whom they want to shoot at, a calmer sweep to where they want to walk, then small
/// corrections. Now and then they look around.
/// </summary>
internal sealed class HandAtMouse(SeededRandom random)
{
    /// <summary>Degrees that need a movement of the whole arm.</summary>
    private const float Large = 8;

    /// <summary>Seconds that somebody needs to see that he missed.</summary>
    private const float Reaction = 0.18f;

    private Vector2 _way;
    private float _duration, _spent, _glance, _untilGlance = 3;

    /// <summary>Answers the degrees of this frame.</summary>
    /// <param name="error">Degrees to what he wants to see: right and up.</param>
    /// <param name="isHurried">He has somebody to shoot at.</param>
    public Vector2 Turn(Vector2 error, bool isHurried, float seconds)
    {
        if ((_untilGlance -= seconds) < 0)
        {
            (_glance, _untilGlance) = _glance == 0 && !isHurried
                ? (random.Range(40f, 150f) * (random.Range(0, 2) == 0 ? 1 : -1), random.Range(0.5f, 1.2f))
                : (0, random.Range(3f, 8f));
        }

        error.X += _glance;
        if (_spent >= _duration + Reaction && error.Length() > Large)
        {
            _way = error * random.Range(0.85f, 1.05f);
            (_duration, _spent) = (isHurried ? 0.15f + (_way.Length() * 0.002f) : 0.2f + (_way.Length() * 0.006f), 0);
        }

        var before = Ease(_spent / _duration);
        _spent += seconds;
        // An arm starts and stops softly.
        if (before < 1) return _way * (Ease(_spent / _duration) - before);
        return error.Length() > Large ? Vector2.Zero : error * MathF.Min(seconds * 6, 1);
    }

    private static float Ease(float share) =>
        share is >= 0 and < 1 ? share * share * share * (10 + (share * ((share * 6) - 15))) : 1;
}
