namespace Client.Lobby;

/// <summary>A screen that can say something in passing. All texts are keys.</summary>
public interface IFloatingMessage
{
    void ShowSmallMessage(string key, params object[] parameters);

    void ShowMessage(string header, string description);
}
