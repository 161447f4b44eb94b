using Session.Models;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// All that shows a match, as its states drive it: what stands in the world in every state, the rest while its screens are open.
/// </summary>
public interface IBattleUpdaters : IDisposable
{
    /// <summary>Nobody is left for the kill cam to follow.</summary>
    bool NoAliveAvatar { get; }

    /// <summary>Before the match moves on, while the player's creature is in play.</summary>
    /// <param name="input">What the player does in this frame.</param>
    /// <param name="isFree">No popup lies over the fight; else the creature only looks on.</param>
    void PreUpdate(ref Sample input, bool isFree);

    /// <summary>First of all, in every state.</summary>
    void UpdateWorld(GameStateModel model);

    /// <summary>Camera and visibility for whoever does not fight.</summary>
    void Watch(GameStateModel model);

    /// <summary>The player's creature has come into play, or the player back to it.</summary>
    void StartFight();

    /// <summary>For those who film the land alone.</summary>
    void HideBodies();

    void UpdateFight(GameStateModel model, bool firstBattle);

    /// <summary>Last of all, in every state.</summary>
    void UpdateEffects(GameStateModel model, float normalizedInterpolationTime);

    /// <summary>No more is heard of the match for now: a beam would burn and hum until the player has answered.</summary>
    void EndShots();

    void StartSelection();

    /// <summary>True in the frame in which the player confirms a creature.</summary>
    bool TryGetConfirmedSelection(out uint dropTeamMemberId);

    void UpdateSelection(GameStateModel model);

    /// <summary>The choice of a place.</summary>
    void UpdatePlaces(GameStateModel model);

    /// <summary>A hint shows where to click.</summary>
    void SetPlacesTutorial(bool isShown);

    /// <summary>The table of all players.</summary>
    void UpdateTable(GameStateModel model);

    void StartDeath();

    /// <summary>The camera leaves the fallen creature.</summary>
    void EndDeath();

    /// <param name="killerId">0 where nobody did it.</param>
    void StartKillCam(GameStateModel model, uint killerId, bool isEliminated);

    void PreUpdateKillCam(GameStateModel model);

    void UpdateKillCam(GameStateModel model, bool firstBattle);

    /// <summary>With the match's last state.</summary>
    void FillResults(GameStateModel model);

    /// <summary>While the results are open, also when the match itself is gone.</summary>
    void UpdateResults(IMetaData? metaData);

    /// <summary>The camera behind banner and results.</summary>
    /// <param name="model">Null once the match is no longer shown.</param>
    void WatchEnd(GameStateModel? model);
}

/// <summary>Makes what one match is seen with, when the battle begins.</summary>
public interface IBattleUpdatersFactory
{
    IBattleUpdaters Create(BattleWindows windows, GameStateModel model, Map map);
}
