/*
 * Sends a player the push message that belongs to a planned task. The base class does the sending,
 * and each subclass is tied to one task id by its attribute and only picks the message. The pick
 * is made from the catalog when the task runs, so the text is the current one and not that of the
 * planning time.
 */
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.PushNotification;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Base of the tasks that only send their player a message.</summary>
internal abstract class PushTaskHandler(IPushNotification pushNotification) : TharnHandlerBase, ITaskHandler
{
    /// <summary>The catalog may have lost it since the task was planned.</summary>
    protected abstract Option<PushNotificationDescription> Message { get; }

    /// <summary>
    /// With no message the task ends quietly, without an error. Neither the context nor the
    /// parameters influence what is sent.
    /// </summary>
    public void Handle(ITaskContext context, IReadonlyBundle parameters) => Message.Just(message => pushNotification.Send(message));
}

[TaskHandler(PushNotificationSettings.NotifyAboutPlayerInactivityTaskIdStr)]
internal sealed class InactivityReminderHandler(IPushNotification pushNotification) : PushTaskHandler(pushNotification)
{
    protected override Option<PushNotificationDescription> Message => Catalog.PushNotificationSettings.PlayerInactivityNotifyDescription;
}

[TaskHandler(RegularGift.NotifyAboutResetTaskIdStr)]
internal sealed class RegularGiftNotificationHandler(IPushNotification pushNotification) : PushTaskHandler(pushNotification)
{
    protected override Option<PushNotificationDescription> Message => Catalog.RegularGiftSettings.ResetNotificationDescription;
}

[TaskHandler(BattleChest.ResetNotifyTaskIdStr)]
internal sealed class BattleChestResetNotificationHandler(IPushNotification pushNotification) : PushTaskHandler(pushNotification)
{
    /// <summary>
    /// FlatMap joins two ways of having nothing to send: the catalog has no battle chest, or its
    /// chest has no reset message.
    /// </summary>
    protected override Option<PushNotificationDescription> Message =>
        Catalog.BattleChest.FlatMap(chest => chest.ResetNotificationDescription);
}

[TaskHandler(BattleChest.ComingResetNotifyTaskIdStr)]
internal sealed class BattleChestReminderHandler(IPushNotification pushNotification) : PushTaskHandler(pushNotification)
{
    protected override Option<PushNotificationDescription> Message =>
        Catalog.BattleChest.FlatMap(chest => chest.ReminderNotificationDescription);
}
