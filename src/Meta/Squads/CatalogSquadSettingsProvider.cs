/*
 * Reads the squad rules from the catalog's settings whenever Get is called and fills a fresh
 * SquadSettings with them. A rule that the catalog leaves out keeps the value that SquadSettings
 * starts with; only the id length has its fallback here.
 */
using Nexarch.Matchmaking.Model.Squads;

namespace Tharn.Meta;

/// <summary>Tells the backend the catalog's rules of squads.</summary>
public sealed class CatalogSquadSettingsProvider : ISquadSettingsProvider
{
    /// <summary>
    /// Six gives three letters and three digits, the shape that CustomSquadIdGenerator.IsValid
    /// accepts.
    /// </summary>
    private const int DefaultIdLength = 6;

    public SquadSettings Get(ICatalog catalog)
    {
        var settings = new SquadSettings();
        // The fallback is the property's own starting value, so settings must exist before this
        // read.
        settings.MaxMembers = catalog.Settings.GetInt(SquadConfig.SquadMaxMembersAttr, settings.MaxMembers);
        settings.IdGenerator = new CustomSquadIdGenerator(catalog.Settings.GetInt(SquadConfig.SquadIdLengthAttr, DefaultIdLength));
        settings.SquadInactivityTimeout = Time(SquadConfig.SquadInactivityTimeoutAttr, settings.SquadInactivityTimeout);
        settings.SquadCreationCooldown = Time(SquadConfig.SquadCreationCooldownAttr, settings.SquadCreationCooldown);
        settings.MemberConnectionTimeout = Time(SquadConfig.SquadConnectionTimeoutAttr, settings.MemberConnectionTimeout);
        return settings;

        TimeSpan Time(BundlePath path, TimeSpan defaultValue) => catalog.Settings.GetTimeSpanWithConversion(path, defaultValue);
    }
}
