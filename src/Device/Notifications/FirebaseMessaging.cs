namespace VX.NativeServices;

/// <summary>Messages that a server sends to this installation: by what address, and what came.</summary>
public sealed class FirebaseMessaging
{
    private const string Service = "com.velmora.nativeservices.MessagingService";

    private JniDispatcher? _device;

    /// <summary>There is another address from now on.</summary>
    public event Action<string>? OnTokenRegistered;

    /// <summary>The text is as the device gives it.</summary>
    public event Action<string>? OnMessageReceived;

    /// <summary>The device has dropped messages that came while the game was away.</summary>
    public event Action? OnMessageDeleted;

    /// <summary>A secret of this installation; empty until it has one.</summary>
    public string DeviceToken => Device.Call<string>(Service, "getToken") ?? "";

    public string SenderId => Device.Call<string>(Service, "getSenderId") ?? "";

    private JniDispatcher Device => _device ?? throw new InvalidOperationException("The platform was not started.");

    public void SubscribeToTopic(string topic) => CallInstance("subscribeToTopic", topic);

    public void UnsubscribeFromTopic(string topic) => CallInstance("unsubscribeFromTopic", topic);

    internal void Start(JniDispatcher device)
    {
        _device = device;
        device.Messages.Register("OnMessage", message => OnMessageReceived?.Invoke(message));
        device.Messages.Register("OnRegistered", token => OnTokenRegistered?.Invoke(token));
        device.Messages.Register("OnDeleteMessages", _ => OnMessageDeleted?.Invoke());
    }

    private void CallInstance(string method, string topic)
    {
        using var messaging = Device.Call<IJavaObject>("com.google.firebase.messaging.FirebaseMessaging", "getInstance");
        messaging?.Call(method, topic);
    }
}
