namespace Workshop;

/// <summary>What a part is made of. It stands for gloss, glow and team share, and for the colour too unless the part has a paint.</summary>
public enum Finish
{
    Steel,
    Iron,
    Brass,
    Enamel,

    /// <summary>Painted in the owner's colour.</summary>
    Team,

    /// <summary>Shines in the owner's colour.</summary>
    Signal,
    Lamp,

    /// <summary>Can be seen through.</summary>
    Glass,
}

internal static class Finishes
{
    public static MeshPen With(this MeshPen pen, Finish finish, Paint? paint) => finish switch
    {
        Finish.Steel => pen.With(paint ?? 0x727882, 0.8f),
        Finish.Iron => pen.With(paint ?? 0x383C46, 0.65f),
        Finish.Brass => pen.With(paint ?? 0x947038, 0.85f),
        Finish.Enamel => pen.With(paint ?? 0xA8A496, 0.45f),
        Finish.Team => pen.With(0x606060, 0.45f, 0, 0.9f),
        Finish.Signal => pen.With(0xFFFFFF, 0.2f, 1, 1),
        Finish.Lamp => pen.With(paint ?? 0xFFB83C, 0.2f, 0.9f),
        _ => pen.With(paint ?? 0xB0E4F0, 1, 0.3f),
    };
}
