namespace Engine;

/// <summary>Runs after something and swings past it.</summary>
internal struct Spring
{
    public float Place;
    public float Speed;

    /// <summary>What it hangs on moved away below it.</summary>
    public void Shift(float by, float limit) => Place = Math.Clamp(Place + by, -limit, limit);

    /// <param name="goal">Where it comes to rest.</param>
    /// <param name="beat">Radians a second.</param>
    /// <param name="calm">1 stops without swinging past.</param>
    /// <param name="seconds">Of the frame.</param>
    public void Follow(float goal, float beat, float calm, float seconds)
    {
        // Long frames in short steps: a spring must not blow up.
        for (var left = MathF.Min(seconds, 0.2f); left > 0; left -= 0.02f)
        {
            var step = MathF.Min(left, 0.02f);
            Speed += (((goal - Place) * beat * beat) - (2 * calm * beat * Speed)) * step;
            Place += Speed * step;
        }
    }
}
