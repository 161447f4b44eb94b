using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Who plays: name, level and the way to the next one.</summary>
public sealed class PlayerWidget : Component
{
    public Button PlayerProfileButton = null!;

    [Authored]
    private Text _name = null!;

    [Authored]
    private Text _level = null!;

    /// <summary>1 at the highest level.</summary>
    [Authored]
    private ColorStyleComponent _levelColor = null!;

    [Authored]
    private LobbyProfileExpAnimation _exp = null!;

    public bool IsExpAnimationPlaying => _exp.IsExpAnimationPlaying;

    public void SetPlayerInfo(string playerName, bool hasLevel, int level, bool isHighestLevel)
    {
        _name.WriteTyped(playerName);
        _level.SceneObject.Active = hasLevel;
        if (hasLevel) _level.Write(level);
        _levelColor.ApplyStyle(isHighestLevel ? 1 : 0);
    }

    /// <param name="exp">From 0 to 1 within the level.</param>
    public void SetExp(float exp, bool isHighestLevel, int level)
    {
        _level.Write(level);
        _exp.SetExp(isHighestLevel ? 1 : exp);
    }

    public void SetExpWithAnimation(float previousExp, float exp, int level)
    {
        _level.Write(level);
        _exp.SetExpWithAnimation(previousExp, exp);
    }
}
