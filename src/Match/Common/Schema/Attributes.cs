namespace Common.Schema;

/// <summary>How a field between two states is found: on the straight line, or along the arc.</summary>
public enum Blending
{
    Linear,
    Spherical,
}

/// <summary>
/// Marks a field that travels to the clients, and how it is coded. A field carries at most one such mark; a field without one
/// never travels and is never compared.
/// </summary>
public abstract class Wire(int bits) : Attribute
{
    /// <summary>An entity: its position + 1 in the message's entity list, in the message's entity width.</summary>
    public const int Ref = -1;

    public const Blending Linear = Blending.Linear, Spherical = Blending.Spherical;

    /// <summary>0 for a bool, a string, a raw float and every field of a row that is never sent.</summary>
    public int Bits { get; } = bits;

    /// <summary>A float or vector travels as round((x + Offset) * Scale), half to even.</summary>
    public int Scale { get; set; }

    public float Offset { get; set; }

    /// <summary>1: value + 1, for ticks that may be -1; -1: value - 1.</summary>
    public int Bias { get; set; }

    /// <summary>One bit, then the value only when it is not 0.</summary>
    public bool Optional { get; set; }

    /// <summary>The width in full snapshots, when it differs.</summary>
    public int SnapshotBits { get; set; }
}

/// <summary>The field travels in whole rows and in updates.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class Live(int bits = 0) : Wire(bits);

/// <summary>The field travels in whole rows only.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class Once(int bits = 0) : Wire(bits);

/// <summary>The field is interpolated between two states; every other field is taken from one of them.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class Blend(Blending how) : Attribute
{
    public Blending How { get; } = how;
}

/// <summary>An update of the row has a change bit for each field.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ChangeBits : Attribute;

/// <summary>Gives the row a second <c>Entity.Add</c> that also writes these fields.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class Add(params string[] fields) : Attribute
{
    public string[] Fields { get; } = fields;
}

/// <summary>Marks a table set: its fields are the tables, in the order in which they travel.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class Tables : Attribute;

/// <summary>The table is replicated; with a personalizer, a row reaches only the clients that it lets have the row.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class Sent(Type? personalizer = null) : Attribute
{
    public Type? Personalizer { get; } = personalizer;
}

/// <summary>In a fight the table has so many times more rows or items than others; as many more are made ahead.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class Crowded(int times) : Attribute
{
    public int Times { get; } = times;
}

/// <summary>The items that a list of this list table holds before it grows.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class Capacity(int items) : Attribute
{
    public int Items { get; } = items;
}
