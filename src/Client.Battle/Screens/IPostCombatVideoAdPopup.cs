using Client.View;

namespace Client.Battle;

/// <summary>Offers more of the rewards for a video.</summary>
public interface IPostCombatVideoAdPopup : IExtendedWindow
{
    UIMessage MainMenu { get; }

    UIMessage ShowAd { get; }

    void SetData(int softFrom, int softTo, int hardFrom, int hardTo, int keysFrom, int keysTo, int bonus);
}
