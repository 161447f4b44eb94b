using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Before each operation, notes when the player was last here, and remembers to ask him about the tutorial after a long absence.</summary>
public sealed class TutorialRetryNotificationProbe : TharnHandlerBase, IBeforeCommandExecuteHook
{
    public void Execute()
    {
        if (Player.Tutorial.DisabledForever
            || !Profile.UpdateLastLoginDate(Now, Catalog.LoginRefreshPeriod).TryGetValue(out var previous))
        {
            return;
        }

        var elapsed = Now - previous;
        if (elapsed >= Catalog.Tutorial.RetryTutorialNotificationPeriod) Player.Tutorial.EnableRetryNotification(elapsed);
    }
}
