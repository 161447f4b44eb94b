using Client.Tutorials;
using Client.View;
using Session.Models;
using Tharn.Common;

namespace Client.Battle;

/// <param name="AbilityDbId">-1 while the ability is not active.</param>
public sealed record TharnCardAbilityData(int AbilityDbId, int Rarity, AbilityMetaState State);

/// <summary>What one card of the creature choice shows.</summary>
public readonly record struct TharnCardData(
    TharnRenderData TharnRenderData, int Rank, int Level, int Power, float ExpRatio, bool IsMaxLevelInRank, bool IsMaxLevelInProgression,
    IReadOnlyList<TharnCardAbilityData> Abilities);

/// <summary>The choice of the next creature to enter the battle with.</summary>
public interface ITharnSelectWindow : IExtendedWindow
{
    bool IsConfirmed { get; }

    bool IsSelectionChanged { get; }

    IBattleInfoBarWindow BattleInfoBar { get; }

    IReadOnlyList<ITharnCardWindow> Cards { get; }

    void ShowTutorial(TutorialFlag tutorialFlag, bool tharnIsChosen);

    void HideTutorial();

    void SetActiveSelectButton(bool active);
}

public interface ITharnCard
{
    bool IsSelected { get; set; }

    bool IsSelectable { get; set; }
}

public interface ITharnCardWindow : ITharnCard
{
    /// <summary>The photo appears when the executor finds it taken.</summary>
    void InitTharnStats(TharnCardData data, CallbackExecutor callbacks, IPhotoMaker photoMaker);

    /// <param name="place">Null where nobody knows more than that it is empty.</param>
    void InitEmptySlot(DropTeamSlotLevel? place);

    void InitTokens(int price);

    void InitLives(int maxLives);

    void UpdateTokens(bool canAfford, int price, TimeSpan spawnTimer);

    void UpdateLives(int currentLives, TimeSpan spawnTimer);

    void UpdateCard(bool canSpawn);
}
