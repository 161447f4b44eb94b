namespace Workshop;

/// <summary>
/// Everything the generator needs to grow one kind of animal, as authors write it. Measures are metres; the animal stands on the
/// ground at the origin and looks along +z. Paired parts are described for the left side (x above 0).
/// </summary>
public sealed record CreaturePlan
{
    /// <summary>Cross-sections from the tail's tip to the nape.</summary>
    public required Rib[] Trunk { get; init; }

    /// <summary>Number of the rib at the hips.</summary>
    public required int Hip { get; init; }

    /// <summary>Number of the rib from which the neck rises; forelimbs hang on the span before it.</summary>
    public required int Chest { get; init; }

    public required HeadPlan Head { get; init; }

    public required LimbPlan[] Limbs { get; init; }

    public required HidePlan Hide { get; init; }

    public required MannerPlan Manner { get; init; }

    public HornPlan[] Horns { get; init; } = [];

    public ScutePlan[] Scutes { get; init; } = [];

    public SailPlan? Sail { get; init; }

    /// <summary>Girth of a heavy lump of bone at the tail's end; 0 for none.</summary>
    public float Club { get; init; }

    public SaddlePlan Saddle { get; init; } = new();

    /// <summary>The weapon that it carries on its photos; null for none.</summary>
    public string? PosesWith { get; init; }

    public float Length => Trunk[^1].Z - Trunk[0].Z + Head.Length;
}

/// <summary>One cross-section of the trunk: centre, half its width, and its extent above and below the centre.</summary>
[Row]
public readonly record struct Rib(float Z, float Y, float Wide, float Up, float Down)
{
    public Vector3 At => new(0, Y, Z);
}

/// <summary>One station of a limb: place, half thickness across and fore-and-aft.</summary>
[Row]
public readonly record struct Knot(float X, float Y, float Z, float Across, float Fore)
{
    public Vector3 At => new(X, Y, Z);
}

/// <summary>A pair of limbs. Its six knots: root, upper muscle, first joint, lower muscle, second joint, ball of the foot.</summary>
public sealed record LimbPlan
{
    public required Knot[] Knots { get; init; }

    public required FootPlan Foot { get; init; }

    public bool Front { get; init; }

    public bool Walks { get; init; } = true;

    /// <summary>Makes it a folded wing: flesh only up to the first joint, and skin from there on.</summary>
    public MembranePlan? Wing { get; init; }
}

/// <param name="Toes">How many.</param>
/// <param name="Length">From the ball of the foot to a toe's tip.</param>
/// <param name="Girth">Radius of a toe.</param>
/// <param name="Spread">Degrees between the middle and the outermost toe.</param>
/// <param name="Claw">Length of a claw.</param>
public sealed record FootPlan(int Toes, float Length, float Girth, float Spread, float Claw);

/// <summary>The head is modelled shut; the jaw is cut from it along the mouth line. Lengths run from the nape to the snout.</summary>
public sealed record HeadPlan
{
    public required float Length { get; init; }

    public required float Width { get; init; }

    public required float Height { get; init; }

    public required float SnoutWidth { get; init; }

    public required float SnoutHeight { get; init; }

    /// <summary>Degrees above the horizontal.</summary>
    public float Pitch { get; init; }

    /// <summary>Where the eye sits, as a share of the length.</summary>
    public float Eye { get; init; } = 0.36f;

    public float EyeSize { get; init; } = 0.055f;

    /// <summary>How heavily the brow hoods the eye.</summary>
    public float Brow { get; init; } = 0.5f;

    /// <summary>Where the mouth ends, as a share of the length.</summary>
    public float MouthCorner { get; init; } = 0.24f;

    /// <summary>Depth of the lower jaw, as a share of the height.</summary>
    public float Chin { get; init; } = 0.5f;

    /// <summary>How far the mouth stands open at rest, in radians.</summary>
    public float Gape { get; init; } = 0.1f;

    /// <summary>On each side and jaw.</summary>
    public int Teeth { get; init; } = 12;

    public float ToothLength { get; init; } = 0.07f;

    public bool Beak { get; init; }

    /// <summary>0 tapers the snout, 1 leaves it square.</summary>
    public float Blunt { get; init; }

    /// <summary>Size of the neck shield behind the head; 0 for none.</summary>
    public float Frill { get; init; }

    public MembranePlan? FrillSkin { get; init; }
}

/// <summary>A horn or spike. On the head, its place is measured from the nape along the head's own axes. One at x = 0 is single.</summary>
public sealed record HornPlan
{
    public required Vector3 At { get; init; }

    public required Vector3 Toward { get; init; }

    public required float Length { get; init; }

    public required float Girth { get; init; }

    public float Bend { get; init; }

    public bool OnHead { get; init; } = true;

    /// <summary>Of glass, and so without a bend.</summary>
    public bool Glass { get; init; }
}

public enum ScuteForm
{
    Keel,
    Shield,
    Feather,
    Quill,
    Crystal,
}

/// <summary>A row of things that grow along the trunk.</summary>
/// <param name="Angle">Degrees down from the spine; a row at 0 is single.</param>
/// <param name="From">Number of the rib where the row begins; may lie between two.</param>
/// <param name="To">Where it ends.</param>
/// <param name="Count">How many stand in the row.</param>
/// <param name="Size">Width of the largest.</param>
/// <param name="Height">Height of the largest.</param>
/// <param name="Lean">How far feathers, quills and crystals lean towards the tail; 1 is half a right angle.</param>
/// <param name="Root">Without it the colour of the back.</param>
/// <param name="Tip">Without it the colour of horn.</param>
public sealed record ScutePlan(
    float Angle, float From, float To, int Count, float Size, float Height,
    ScuteForm Form = ScuteForm.Keel, float Lean = 1, Paint? Root = null, Paint? Tip = null);

/// <summary>A sail between two ribs.</summary>
public sealed record SailPlan(float From, float To, float Height, MembranePlan Skin);

/// <summary>Skin between spines, with its colours from the foot to the edge. The spines take on the first.</summary>
public sealed record MembranePlan(int Spines, Paint[] Rings);

/// <summary>How the animal moves.</summary>
/// <param name="Walk">Metres a second.</param>
/// <param name="Run">Metres a second.</param>
/// <param name="Lift">Height of a step.</param>
/// <param name="Sway">Swing of the tail.</param>
/// <param name="Bounce">Rise of the trunk with each step.</param>
/// <param name="Breath">Breaths a second.</param>
public sealed record MannerPlan(float Walk, float Run, float Lift, float Sway, float Bounce, float Breath = 0.35f);

/// <summary>Where weapons sit: one on the back, or one on each hip.</summary>
public sealed record SaddlePlan
{
    public bool OnHips { get; init; }

    /// <summary>Number of the rib; may lie between two.</summary>
    public float At { get; init; } = 5.2f;

    /// <summary>Size of the weapons, 1 for an animal of middle size.</summary>
    public float Scale { get; init; } = 1;
}
