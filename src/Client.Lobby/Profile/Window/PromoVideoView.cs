/*
 * Shows or hides all film buttons together, and a press on one sends the url from SetData through
 * Play. An empty array leaves nothing to do.
 */
using Client.Kit;
using Client.View;

namespace Client.Lobby;

/// <inheritdoc cref="IPromoVideoView"/>
public sealed class PromoVideoView(PromoVideoButtonWidget[] buttons) : IPromoVideoView
{
    public UIMessage<string> Play { get; } = new();

    public void SetData(string url)
    {
        foreach (var button in buttons)
        {
            button.SceneObject.Active = true;
            button.Play.Does(() => Play.Set(url));
        }
    }

    public void Hide()
    {
        foreach (var button in buttons) button.SceneObject.Active = false;
    }
}
