using ReactiveBindings;

namespace Client.Lobby;

public enum MessageStyle
{
    InDevelopment = 0,
    CurrentLevel = 1,
    NextLevel = 2,
}

/// <summary>Short messages that the screen itself asks for.</summary>
public sealed class MessagePresenter : Presenter
{
    public MessagePresenter(PlayerProfileProperties profile)
    {
        Lifetime
            .Retain(profile.InDevelopmentMessage.Subscribe(() => Show(MessageStyle.InDevelopment)))
            .Retain(profile.CurrentLevelMessage.Subscribe(() => Show(MessageStyle.CurrentLevel)))
            .Retain(profile.NextLevelMessage.Subscribe(() => Show(MessageStyle.NextLevel)));

        void Show(MessageStyle style)
        {
            // Off first, so that the same message again is a change.
            profile.MessageOn.Value = false;
            profile.MessageOn.Value = true;
            profile.MessageStyle.Value = (int)style;
        }
    }
}
