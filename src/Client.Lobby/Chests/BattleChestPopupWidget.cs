using Client.Kit;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The parts of <see cref="BattleChestPopup"/>.</summary>
public sealed class BattleChestPopupWidget : Component
{
    public Button Close = null!;

    /// <summary>Beside the popup.</summary>
    public Button Veil = null!;
    public Text Header = null!;
    public Text Description = null!;

    /// <summary>Under it are the cards.</summary>
    public Transform Chests = null!;

    /// <summary>Until the chests begin anew.</summary>
    public TimerWidget Timer = null!;
    public SceneObject TimerBox = null!;

    /// <summary>1 when little time is left.</summary>
    public ColorStyleComponent TimerColor = null!;

    /// <summary>Says that premium adds something.</summary>
    public SceneObject Premium = null!;
}
