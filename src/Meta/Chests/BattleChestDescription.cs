using Nexarch.Domain.Model.PushNotification;

namespace Tharn.Meta;

/// <summary>The chests that players earn by battles: a row of them for each league, which starts again after a time.</summary>
public sealed class BattleChestDescription
{
    private static readonly BundlePath ResetTimeoutAttr = "battlechest/reset_timeout";

    /// <summary>Whether lost matches don't count.</summary>
    public required bool RegisterOnlyWins { get; init; }

    /// <summary>From the first battle of a row on.</summary>
    public required TimeSpan ResetTimeout { get; init; }

    public required Option<PushNotificationDescription> ResetNotificationDescription { get; init; }

    public required Option<PushNotificationDescription> ReminderNotificationDescription { get; init; }

    /// <summary>How long before the reset players are reminded.</summary>
    public required TimeSpan ReminderNotificationTimeLeft { get; init; }

    /// <summary>Every league's chests in their order.</summary>
    public required IReadOnlyDictionary<LeagueGroupId, IReadOnlyList<BattleChestProgressionEntry>> Progression { get; init; }

    /// <summary>Nothing for a catalog without chests or leagues.</summary>
    public static Validated<Option<BattleChestDescription>> Create(ICatalog catalog, LeagueGroups groups)
    {
        if (catalog.FindItemBlueprints(BattleChestProgressionReader.Tag).Count == 0 || groups.Groups.Count == 0)
            return Validated.Success(Option.None<BattleChestDescription>());

        return BattleChestProgressionReader.Read(catalog, groups).FlatMap(progression => Protected.Result(protector =>
            Option.Some(new BattleChestDescription
            {
                RegisterOnlyWins = protector.Strip(catalog.BoolSetting("battlechest/only_wins", false)),
                ResetTimeout = protector.Strip(ParseResetTimeout(catalog.Settings)),
                ResetNotificationDescription = protector.Strip(
                    PushNotificationSettings.FindNotificationDescription(catalog, "battlechest/notify/reset/message_id")),
                ReminderNotificationDescription = protector.Strip(
                    PushNotificationSettings.FindNotificationDescription(catalog, "battlechest/notify/reset_reminder/message_id")),
                ReminderNotificationTimeLeft =
                    protector.Strip(catalog.DurationSetting("battlechest/notify/reset_reminder/time_left", TimeSpan.Zero)),
                Progression = progression,
            })));
    }

    /// <summary>A whole number counts seconds.</summary>
    public static Validated<TimeSpan> ParseResetTimeout(IReadonlyBundle settings)
    {
        if (!settings.GetOptional(ResetTimeoutAttr).TryGetValue(out var value)) return Validated.Success(TimeSpan.FromHours(24));
        try
        {
            return Validated.Success(
                value.UnderlyingType == typeof(long) ? TimeSpan.FromSeconds(value.AsLong()) : value.AsTimeSpanWithConversion());
        }
        catch (Exception error)
        {
            return Validated.Fail<TimeSpan>(
                $"attr/{ResetTimeoutAttr}", $"Failed to parse time span: {error.Message}", Settings.ErrorLocation);
        }
    }
}
