namespace Nexarch.Persistence.Sql;

/// <summary>What only one backend at a time may do in a shared database. PostgreSQL knows such locks by numbers, which we choose.</summary>
internal static class PostgresLocks
{
    /// <summary>To change what several could change at once, such as the tables.</summary>
    public const string Change = "7417001";

    /// <summary>To write down the first of those that belong together.</summary>
    public const string Membership = "7417002";

    /// <summary>To have the database, for as long as a backend runs.</summary>
    public const string Ownership = "7417003";
}
