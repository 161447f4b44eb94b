using System.Numerics;
using Client.View;
using Common;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Client.Battle;

public enum AbilityButtonStyle
{
    NotActive = 0,
    Active = 1,
    Cooldown = 2,
    Banned = 3,
    Cancel = 4,
    Placeholder = 5,
}

/// <summary>Stick, fire button, ability buttons and the area that turns the camera.</summary>
public interface IPlayerControlsWindow : IExtendedWindow
{
    /// <summary>How far the camera was dragged in this frame.</summary>
    Vector2 CameraControlDelta { get; }

    Vector2 MovementVectorNormalized { get; }

    /// <summary>One bit for each ability button that was released in this frame.</summary>
    BitMask AbilityMask { get; }

    IAttackWindow Attack { get; }

    IReadOnlyList<IAbilityWindow> Abilities { get; }
}

public interface IAttackWindow
{
    /// <summary>Held down now.</summary>
    bool IsPressed { get; }

    void Update(bool glow);
}

public interface IAbilityWindow
{
    /// <summary>Released in this frame.</summary>
    bool IsPressed { get; }

    void Disable();

    void InitAbility(DropTeamAbilityDescription desc, AbilityRules abilityRules);

    void UpdateAbility(GameState gs, Ability ability, int time);
}
