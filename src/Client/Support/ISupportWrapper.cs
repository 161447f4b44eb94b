namespace Client.Support;

/// <summary>The way to the people who help players.</summary>
public interface ISupportWrapper
{
    bool IsInitialize { get; }

    void Initialize();

    /// <param name="playerId">Or whatever else tells the helpers who asks.</param>
    void SetUserIdentity(string playerId);

    /// <summary>Asks for the account to be deleted. False when nobody has heard it.</summary>
    Task<bool> DeleteAccount();

    void OpenHelpCenterWindow();

    void OpenSupportWindow();

    /// <param name="action">Is told once whether there is an unread answer.</param>
    void SetNotification(Action<bool> action);

    /// <summary>Whoever wanted to be told is gone.</summary>
    void ResetNotificationAction();

    void EnablePushNotifications();
}

/// <summary>For clients without a support desk.</summary>
public sealed class FakeSupportWrapper : ISupportWrapper
{
    public bool IsInitialize => true;

    public void Initialize()
    {
    }

    public void SetUserIdentity(string playerId)
    {
    }

    public Task<bool> DeleteAccount() => Task.FromResult(false);

    public void OpenHelpCenterWindow()
    {
    }

    public void OpenSupportWindow()
    {
    }

    public void SetNotification(Action<bool> action)
    {
    }

    public void ResetNotificationAction()
    {
    }

    public void EnablePushNotifications()
    {
    }
}
