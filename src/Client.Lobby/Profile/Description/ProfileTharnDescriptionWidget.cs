using Client.Tutorials;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Tells of the selected creature, what it carries and what can be done for it.</summary>
public sealed class ProfileTharnDescriptionWidget : Component
{
    public TharnInfoWidget TharnInfo = null!;
    public TharnInventoryWidget TharnInventory = null!;
    public TharnLevelUpAnimation LevelUpAnimation = null!;
    public SlidingPanel Animation = null!;
    public TutorialButtonWidget TutorialFaction = null!;
    public ProfileActionPanelWidget ActionPanel = null!;

    /// <summary>0 without a creature.</summary>
    [Authored]
    private StateStyleComponent _tharnState = null!;

    public void SetEmpty()
    {
        LevelUpAnimation.StopGlareAnimations();
        _tharnState.ApplyStyle(0);
    }

    public void SetNotBought()
    {
        TharnInfo.SetExp(TharnExpLook.Default);
        LevelUpAnimation.StopGlareAnimations();
        _tharnState.ApplyStyle(1);
    }

    public void SetOwned(TharnExpLook look)
    {
        TharnInfo.SetExp(look);
        if (look == TharnExpLook.MaxLevel) LevelUpAnimation.StopGlareAnimations();
        else LevelUpAnimation.GlareAnimation();
        _tharnState.ApplyStyle(1);
    }
}
