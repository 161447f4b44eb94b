/*
 * Sets what callers can ask of the slide shows: which slide or faction to open on, and a message
 * for closing.
 */
using Client.View;
using Tharn.Content;

namespace Client.Screens;

/// <summary>Explains the game in slides.</summary>
public interface ITutorialWindow : IExtendedWindow;

[LiesAbove(PopupPriority.AutoCraftTutorSlide)]
public interface IShardsTutorialWindow : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(int slide);
}

public interface IFactionTutorialWindow : IExtendedWindow
{
    UIMessage Close { get; }

    void Show(FactionType faction);

    void ShowFull();
}
