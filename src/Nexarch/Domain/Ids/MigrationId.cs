using Nexarch.Common.Model;

namespace Nexarch.Domain.Model.Migrations;

/// <summary>The number of a migration of player data; migrations run in the order of their numbers.</summary>
public sealed class MigrationId(int value) : IntId<MigrationId>(value), IComparable<MigrationId>
{
    public static MigrationId ValueOf(int value) => new(value);

    public int CompareTo(MigrationId? other) => other is null ? 1 : Value.CompareTo(other.Value);

    public static implicit operator MigrationId(int value) => new(value);

    public static bool operator >(MigrationId left, MigrationId right) => left.CompareTo(right) > 0;

    public static bool operator <(MigrationId left, MigrationId right) => left.CompareTo(right) < 0;

    public static bool operator >=(MigrationId left, MigrationId right) => left.CompareTo(right) >= 0;

    public static bool operator <=(MigrationId left, MigrationId right) => left.CompareTo(right) <= 0;
}
