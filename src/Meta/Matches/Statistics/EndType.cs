namespace Tharn.Meta;

/// <summary>How a match ended for one player; the names are sent to the analytics.</summary>
public enum EndType
{
    unknown = 0,
    normal = 1,
    leave = 2,
    disconnected = 3,
    surrender = 4,
}
