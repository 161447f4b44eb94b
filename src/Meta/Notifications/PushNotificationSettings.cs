/*
 * Reads the push settings from the catalog once, in Create, and answers from them when players are
 * asked for permission and which reminder is sent to those who stay away. The trigger is held
 * twice, as a general value and as overrides by experiment group, and PermissionRequestTrigger
 * chooses between them. Reminder text and period are only held here; InactivityReminderHandler
 * reads the text when its task runs.
 */
using Nexarch.Domain.Model.PushNotification;

namespace Tharn.Meta;

/// <summary>The moment at which a player is first asked whether push messages may come.</summary>
public enum PushPermissionTrigger
{
    /// <summary>
    /// Being 0, this is also what default yields, so a catalog without the general trigger setting
    /// asks after the first battle chest.
    /// </summary>
    FirstBattleChest = 0,
    SecondBattleChest = 1,
    ThirdBattleChest = 2,
    RegularChest = 3,
}

/// <summary>Who gets push messages, when players are asked for the permission, and how those are reminded who stay away.</summary>
public sealed class PushNotificationSettings
{
    /// <summary>
    /// A constant, because the TaskHandler attribute on InactivityReminderHandler accepts nothing
    /// else; the TaskId below is built from the same text, so that both name one task.
    /// </summary>
    public const string NotifyAboutPlayerInactivityTaskIdStr = "inactive_player_notify";

    public static readonly TaskId NotifyAboutPlayerInactivityTaskId = new(NotifyAboutPlayerInactivityTaskIdStr);

    private static readonly BundlePath PermissionRequestTriggerAttr = "push/useragree_trigger";

    private PushPermissionTrigger _permissionRequestTrigger;
    /// <summary>
    /// Holds only groups whose own setting is present; the others use the general trigger.
    /// </summary>
    private IReadOnlyDictionary<ExperimentGroup, PushPermissionTrigger> _permissionRequestTriggerExperiment = null!;

    public required int PermissionRequestRepeatTimes { get; init; }

    public required int PermissionRequestRepeatBattles { get; init; }

    public required Option<PushNotificationDescription> PlayerInactivityNotifyDescription { get; init; }

    public required TimeSpan PlayerInactivityPeriod { get; init; }

    /// <summary>
    /// Strip unwraps each validated value, so a bad setting fails the whole result. Absent numbers
    /// become 0, an absent period becomes zero, and an absent message id becomes none.
    /// </summary>
    public static Validated<PushNotificationSettings> Create(ICatalog catalog) => Protected.Result(protector => new PushNotificationSettings
    {
        _permissionRequestTrigger = protector.Strip(TriggerSetting(catalog, PermissionRequestTriggerAttr)).GetOrElse(default),
        _permissionRequestTriggerExperiment = protector.Strip(ParseTriggerAbExperiment(catalog)),
        PermissionRequestRepeatTimes = protector.Strip(catalog.IntSetting("push/useragree_times", 0)),
        PermissionRequestRepeatBattles = protector.Strip(catalog.IntSetting("push/useragree_battles", 0)),
        PlayerInactivityNotifyDescription = protector.Strip(FindNotificationDescription(catalog, "push/player_inactivity/message_id")),
        PlayerInactivityPeriod = protector.Strip(catalog.DurationSetting("push/player_inactivity/period", TimeSpan.Zero)),
    });

    /// <summary>Stops at the first bad trigger.</summary>
    public static Validated<IReadOnlyDictionary<ExperimentGroup, PushPermissionTrigger>> ParseTriggerAbExperiment(ICatalog catalog)
    {
        var triggers = new Dictionary<ExperimentGroup, PushPermissionTrigger>();
        foreach (var (group, path) in CatalogSettingsReader.GroupSettings(PermissionRequestTriggerAttr))
        {
            var trigger = TriggerSetting(catalog, path);
            if (trigger.IsFail) return Validated.Fail<IReadOnlyDictionary<ExperimentGroup, PushPermissionTrigger>>(trigger.Errors);
            // A group without a setting is left out rather than given a default, which lets
            // PermissionRequestTrigger fall back for it. Add throws on a repeated key, so each
            // group may come only once.
            trigger.Value.Just(value => triggers.Add(group, value));
        }

        return Validated.Success<IReadOnlyDictionary<ExperimentGroup, PushPermissionTrigger>>(triggers);
    }

    /// <summary>The push message that a setting names; an absent setting names none.</summary>
    public static Validated<Option<PushNotificationDescription>> FindNotificationDescription(ICatalog catalog, BundlePath settingName)
    {
        // Absent and unknown differ: no setting is a valid none, while an id that the catalog's
        // messages lack is an error reported under the setting's name.
        if (!catalog.Settings.GetStringOptional(settingName).TryGetValue(out var text))
            return Validated.Success(Option.None<PushNotificationDescription>());

        var id = new PushNotificationDescriptionId(text);
        return catalog.PushNotificationMessages.TryGetValue(id, out var message)
            ? Validated.Success(Option.Some(message))
            : Validated.Fail<Option<PushNotificationDescription>>(
                settingName.Value, $"Push message does not exist: {id}", Settings.ErrorLocation);
    }

    public bool IsEnabled(ExperimentsSnapshot experiments) =>
        !experiments.GetExperimentGroup(TharnExperiments.PushNotification).Match(ExperimentGroup.B);

    /// <summary>
    /// If only group B has an override, say RegularChest, a player in B gets RegularChest; one in
    /// another group, or in none, gets the general trigger.
    /// </summary>
    public PushPermissionTrigger PermissionRequestTrigger(Option<ExperimentGroup> group) =>
        group.TryGetValue(out var known) && _permissionRequestTriggerExperiment.TryGetValue(known, out var trigger)
            ? trigger
            : _permissionRequestTrigger;

    private static Validated<Option<PushPermissionTrigger>> TriggerSetting(ICatalog catalog, BundlePath path) =>
        ValidationUtils.ShouldHasOptEnumAttr<PushPermissionTrigger>(catalog.Settings, path, Settings.ErrorLocation);
}
