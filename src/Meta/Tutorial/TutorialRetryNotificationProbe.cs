using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Notes when the player was here, and after a long absence remembers to ask him whether he wants the tutorial again.</summary>
public sealed class TutorialRetryNotificationProbe : TharnHandlerBase, IBeforeCommandExecuteHook
{
    public void Execute()
    {
        if (Player.Tutorial.DisabledForever
            || !Profile.UpdateLastLoginDate(Now, Catalog.LoginRefreshPeriod).TryGetValue(out var previous))
        {
            return;
        }

        if (previous.IsLongerAgoThan(Catalog.Tutorial.RetryTutorialNotificationPeriod, Now))
            Player.Tutorial.EnableRetryNotification(Now - previous);
    }
}
