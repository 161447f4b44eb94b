using Engine;

namespace Client.Battle;

/// <summary>The seconds that are left, and which team stays away.</summary>
public sealed class MatchEndNotifyWidget : Component
{
    public Text Timer = null!;
    public Text Subheader = null!;
}
