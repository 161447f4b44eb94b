using Engine;

namespace Tharnfall.Gallery;

/// <summary>Where the camera of an <see cref="Act"/> stands.</summary>
internal enum Seat
{
    /// <summary>The battle camera behind the player's creature.</summary>
    Player,

    /// <summary>Beside the line between both creatures.</summary>
    Side,
}

/// <summary>One short duel of the effects tour: who plays it, what they do, and what must be seen meanwhile.</summary>
/// <param name="Name">Begins the names of its pictures.</param>
/// <param name="TharnId">The creature that everybody plays.</param>
/// <param name="Play">Called before each frame.</param>
/// <param name="Sights">The act ends when all were seen.</param>
internal sealed record Act(string Name, int TharnId, Action<Duel> Play, params Sight[] Sights)
{
    public Seat Seat { get; init; } = Seat.Side;

    /// <summary>Metres between the two.</summary>
    public float Distance { get; init; } = 18;

    /// <summary>The share of their health that all keep, whatever hits them.</summary>
    public float Health { get; init; } = 1;

    /// <summary>Called once, when both stand at their places.</summary>
    public Action<Duel>? Prepare { get; init; }
}

/// <summary>Something that an act must show, and of which a picture is taken.</summary>
/// <param name="Name">Ends the picture's name.</param>
/// <param name="Template">A copy of it must draw something; null where the content names none.</param>
/// <param name="Seconds">From when it is first drawn until the picture.</param>
internal sealed record Sight(string Name, SceneObject? Template, double Seconds)
{
    /// <summary>For what has no template, since the body itself shows it: when it is there.</summary>
    public Func<Duel, bool>? IsThere { get; init; }
}
