namespace Tharn.Meta;

/// <summary>The second reshaping of the creatures' levels; <see cref="TharnLevelsMigrationConfig"/> reads what it needs.</summary>
public static class V7MigrationConfig
{
    public static readonly Tag V7MigrationTharnTag = "migration_THARN8096";
}
