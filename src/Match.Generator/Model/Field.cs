using Microsoft.CodeAnalysis;

namespace MatchGenerator.Model;

/// <summary>What a field holds, as far as coding, comparing and copying it differ.</summary>
public enum FieldKind
{
    Bool,
    Int,
    UInt,
    Enum,
    Float,
    Vector2,
    Vector3,
    Quaternion,
    String,
    UIntArray,
    Object,
}

/// <summary>How far a field travels.</summary>
public enum Travel
{
    /// <summary>It stays on the server and is never compared.</summary>
    Never,

    /// <summary>In whole rows only.</summary>
    Once,

    /// <summary>In whole rows and in updates.</summary>
    Live,
}

public enum Blending
{
    None,
    Linear,
    Spherical,
}

/// <summary>One field of a row with everything that its attribute, type and initialiser say.</summary>
public sealed class Field
{
    internal Field(string name, string type, FieldKind kind, string? initializer)
    {
        Name = name;
        Type = type;
        Kind = kind;
        Initializer = initializer;
    }

    public string Name { get; }

    /// <summary>The type as generated code writes it, without a question mark.</summary>
    public string Type { get; }

    public FieldKind Kind { get; }

    /// <summary>The initialiser's text, or null.</summary>
    public string? Initializer { get; }

    public Travel Travel { get; internal set; }

    /// <summary>The width on the wire; 0 where the type alone decides.</summary>
    public int Bits { get; internal set; }

    /// <summary>The width in full snapshots.</summary>
    public int SnapshotBits { get; internal set; }

    /// <summary>An entity, coded by its position in the message's entity list.</summary>
    public bool IsReference { get; internal set; }

    /// <summary>Steps per unit of a quantised float or vector; 0 for every other field.</summary>
    public int Scale { get; internal set; }

    public float Offset { get; internal set; }

    public int Bias { get; internal set; }

    public bool IsOptional { get; internal set; }

    public Blending Blending { get; internal set; }

    /// <summary>The largest value that the enumeration names; 0 for every other field.</summary>
    public ulong LargestMember { get; internal set; }

    public Location? Location { get; internal set; }

    public bool Travels => Travel != Travel.Never;

    public bool IsLive => Travel == Travel.Live;

    public bool IsQuantised => Scale != 0;

    public bool IsNullable => Kind is FieldKind.String or FieldKind.UIntArray or FieldKind.Object;

    /// <summary>The value that a fresh row has, and that a reader stores when the field does not travel.</summary>
    public string ResetValue => Initializer ?? "default";
}
