namespace Workshop;

/// <summary>The light of a place. All but the sun's colour is linear light: red, green, blue.</summary>
public sealed record AirPlan
{
    public Paint Sun { get; init; } = 0xFFB168;

    public float SunLight { get; init; } = 3.05f;

    /// <summary>Towards the sun. From north or south it dazzles neither team.</summary>
    public Vector3 Toward { get; init => field = Vector3.Normalize(value); } = Kiln.Sun;

    /// <summary>From above into the shadows.</summary>
    public Vector3 SkyLight { get; init; } = new(0.30f, 0.43f, 0.72f);

    /// <summary>Thrown back by the ground.</summary>
    public Vector3 GroundLight { get; init; } = new(0.34f, 0.26f, 0.20f);

    public Vector3 Zenith { get; init; } = new(0.07f, 0.23f, 0.52f);

    public Vector3 Horizon { get; init; } = new(0.55f, 0.64f, 0.70f);

    /// <summary>What the haze takes on towards the sun.</summary>
    public Vector3 SunHaze { get; init; } = new(1.25f, 0.78f, 0.42f);

    /// <summary>How quickly things pale with distance.</summary>
    public float Haze { get; init; } = 0.0038f;

    /// <summary>The share of the sun that is left under a cloud; at 1 clouds cast no shadows.</summary>
    public float CloudShade { get; init; } = 1;

    /// <summary>The sunny side of clouds.</summary>
    public Vector3 CloudLight { get; init; } = new(1.9f, 1.5f, 1.15f);

    public Vector3 CloudDark { get; init; } = new(0.27f, 0.34f, 0.52f);
}
