using Client.Kit;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <inheritdoc cref="IPromoVideoView"/>
public sealed class PromoVideoView(Button button) : IPromoVideoView
{
    public UIMessage<string> Play { get; } = new();

    public void SetData(string url)
    {
        button.SceneObject.Active = true;
        button.Does(() => Play.Set(url));
    }

    public void Hide() => button.SceneObject.Active = false;
}
