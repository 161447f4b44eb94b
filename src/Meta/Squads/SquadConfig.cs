/*
 * Gathers the squad rules from the catalog into one immutable record and checks them on the way.
 * CreateFrom reads each setting by its path, strips the value out through a protector and collects
 * errors there, so that the outcome is a Validated and not a bare config. One rule spans two
 * settings: the client's update timeout may not exceed the connection timeout.
 * CatalogSquadSettingsProvider reads some of the same paths, but with fallbacks instead of
 * validation.
 */
namespace Tharn.Meta;

/// <summary>
/// The rules of squads, as the screens need them. The backend reads its own by <see cref="CatalogSquadSettingsProvider"/>.
/// </summary>
public sealed record SquadConfig(
    bool Enabled,
    int IdLength,
    int MaxMembers,
    TimeSpan InactivityTimeout,
    TimeSpan CreationCooldown,
    TimeSpan ConnectionTimeout,
    int PlayerRequiredLevel,
    TimeSpan ClientUpdateTimeout,
    TimeSpan IdLifeTimeAfterLeave,
    string ShareLink)
{
    public static readonly BundlePath SquadEnabledAttr = "squads/enabled";
    public static readonly BundlePath SquadIdLengthAttr = "squads/Id_length";
    /// <summary>
    /// This path, the id length and the inactivity, creation and connection ones are also read by
    /// CatalogSquadSettingsProvider, so a change here moves both readers.
    /// </summary>
    public static readonly BundlePath SquadMaxMembersAttr = "squads/max_members";
    public static readonly BundlePath SquadInactivityTimeoutAttr = "squads/inactivity_timeout";
    public static readonly BundlePath SquadCreationCooldownAttr = "squads/creation_cooldown";
    public static readonly BundlePath SquadConnectionTimeoutAttr = "squads/connection_timeout";
    public static readonly BundlePath SquadPlayerRequiredLevelAttr = "squads/player_required_level";
    public static readonly BundlePath SquadClientUpdateTimeoutAttr = "squads/client_update_timeout";
    public static readonly BundlePath SquadIdLifeTimeAfterLeave = "squads/id_life_time_after_leave";
    public static readonly BundlePath SquadShareLinkAttr = "squads/share_link";

    public static Validated<SquadConfig> CreateFrom(ICatalog catalog) => Protected.Result(protector =>
    {
        int Int(BundlePath path) => protector.Strip(Validate.ShouldHasIntAttr(catalog.Settings, path, 0, Settings.ErrorLocation));
        Validated<TimeSpan> Time(BundlePath path) =>
            ValidationUtils.ShouldHasTimeSpanAttr(catalog.Settings, path, Settings.ErrorLocation, TimeSpan.Zero);

        // These two stay Validated for now, because the comparison below has to know whether each
        // was really read.
        var connection = Time(SquadConnectionTimeoutAttr);
        var clientUpdate = Time(SquadClientUpdateTimeoutAttr);
        // Arguments go by position, and three are ints and five are TimeSpans: two swapped ones
        // would still compile.
        var config = new SquadConfig(
            protector.Strip(Validate.ShouldHasBoolAttr(catalog.Settings, SquadEnabledAttr, Settings.ErrorLocation, false)),
            Int(SquadIdLengthAttr),
            Int(SquadMaxMembersAttr),
            protector.Strip(Time(SquadInactivityTimeoutAttr)),
            protector.Strip(Time(SquadCreationCooldownAttr)),
            protector.Strip(connection),
            Int(SquadPlayerRequiredLevelAttr),
            protector.Strip(clientUpdate),
            protector.Strip(Time(SquadIdLifeTimeAfterLeave)),
            protector.Strip(Validate.ShouldHasStringAttr(catalog.Settings, SquadShareLinkAttr, Settings.ErrorLocation)));
        // Compares only when both were read, so a missing timeout doesn't bring a second,
        // misleading error. Equal values pass; an update timeout of 30 seconds against a
        // connection timeout of 20 is an error.
        if (connection.IsSuccess && clientUpdate.IsSuccess && clientUpdate.Value > connection.Value)
        {
            protector.Errors.Add(new ValidationError(
                SquadClientUpdateTimeoutAttr.Value,
                $"Squad ClientUpdateTimeout = {clientUpdate.Value} more that ConnectionTimeout = {connection.Value}"));
        }

        return config;
    });
}
