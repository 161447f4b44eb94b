using Nexarch.Common;
using Nexarch.Common.Model;

namespace Nexarch.Sandbox;

/// <summary>The version of one player's stored data; every saved change makes the next one.</summary>
public sealed class PlayerDataVersion(int value) : IntId<PlayerDataVersion>(value), IComparable<PlayerDataVersion>
{
    public static readonly PlayerDataVersion Initial = new(0);

    /// <summary>Names data whose personal values have been replaced by hashes.</summary>
    public static readonly PlayerDataVersion ProtectedPersonalData = new(int.MaxValue);

    public PlayerDataVersion Next() => new(Value + 1);

    public int CompareTo(PlayerDataVersion? other) => Value.CompareTo(Ensure.NotNull(other, nameof(other)).Value);

    public static bool operator >(PlayerDataVersion left, PlayerDataVersion right) => left.Value > right.Value;

    public static bool operator <(PlayerDataVersion left, PlayerDataVersion right) => left.Value < right.Value;

    public static bool operator >=(PlayerDataVersion left, PlayerDataVersion right) => left.Value >= right.Value;

    public static bool operator <=(PlayerDataVersion left, PlayerDataVersion right) => left.Value <= right.Value;
}
