using System.Numerics;
using Client.Battle;
using Client.Tutorials;
using Client.View;
using Engine;
using Tharn.Common;
using Tharn.Meta;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>What comes after the last shot, with all that a backend would add, in front of a team that stands at its tower.</summary>
internal sealed class ResultStage(Runtime runtime, Kiln kiln)
{
    private static readonly (string Animal, string Weapon, float X, float Z, float Degrees)[] Team =
        [("emberjaw", "kettle", -0.6f, -19, 160), ("sprinter", "repeater", -5.2f, -17, 170), ("clubtail", "rockets", 4.6f, -14, 185)];

    private static readonly PostCombatRewards Paid = new()
    {
        BattleSoft = 1860, BattleHard = 12, BattleKeys = 1, AdSoft = 930, AdHard = 6, PremiumSoft = 930,
    };

    private readonly ScreenStage _screen = new(runtime);
    private RehearsedResult _result = null!;

    /// <summary>What the gallery can be asked for.</summary>
    public static IReadOnlyCollection<string> Names { get; } =
        ["defeat", "draw", "result", "result-limit", "result-rewards", "result-video", "table", "table-full", "victory"];

    public void Show(string name)
    {
        _result = new RehearsedResult(runtime.Content ??= Exhibits.OpenContent());
        var state = _result.Fight.State;
        if (name is "defeat" or "draw") _result.End(name == "draw" ? 0 : RehearsedFight.OtherTeam, MatchEndReason.Timeout);
        if (name == "result-limit")
        {
            _result.End(RehearsedFight.OtherTeam, MatchEndReason.Score);
            _result.Scorelines[RehearsedResult.PlayerId]["achievement/0/type"] = "participation";
        }

        _result.Fight.Stretch();
        // With those that he has, the best player's row is full of medals.
        foreach (var (index, medal) in new[] { AchievementType.TopDamage, AchievementType.TopTowerDamage }.Index())
        {
            var (line, group) = (_result.Scorelines[RehearsedResult.PlayerId], $"achievement/{5 + index}/");
            (line[group + "type"], line[group + medal.DataKey]) = (medal.ToString(), 48_200);
        }

        var isBanner = name is "victory" or "defeat" or "draw";
        ShowTeam(isBanner ? 0 : 5.4f);
        if (isBanner) Open<IMatchResultWindow>().Initialize(state, RehearsedFight.ClientId);
        else if (name == "table") ShowTable();
        else if (name == "table-full") _screen.UiRoot.AddComponent<MatchStatisticsDebugState>().Fill(Open<IMatchStatisticWindow>());
        else ShowResults(name);
    }

    private void ShowTeam(float aside)
    {
        var stage = new Stage(runtime, kiln);
        stage.AddArena("basin");
        foreach (var (animal, weapon, x, z, degrees) in Team)
            stage.AddAnimal(kiln.Creature(animal), kiln.Weapon(weapon), Stage.Tide, new Vector3(x, 0, z), degrees * MathF.PI / 180);
        var ground = stage.Ground!(0, -19);
        stage.Camera.FieldOfView = 40;
        stage.Camera.Transform.Position = new Vector3(0, ground + 2.8f, -38);
        stage.Camera.Transform.LookAt(new Vector3(aside, ground + 3, -19));
    }

    private void ShowTable()
    {
        var state = _result.Fight.State;
        new MatchStatisticUpdater(Open<IMatchStatisticWindow>(), state, RehearsedFight.ClientId).Update(state, RehearsedFight.ClientId);
    }

    private void ShowResults(string name)
    {
        var (window, state, player) = (Open<IPostCombatStatisticWindow>(), _result.Fight.State, _result.Before);
        var updater = new PostCombatStatisticUpdater(window, new FakeTutorialModel(), state, RehearsedFight.ClientId);
        updater.Update(state);
        runtime.InputPhase += () => updater.Update(metaData: null);
        var participants = _result.GameResult.Participants;
        var summary = new DirezIrorodedGameSummary(participants.First().Scoreline.Data);
        var rewards = name == "result-limit" ? new PostCombatRewards() : Paid;
        window.SetRewards(rewards with { FarmedRewardLimits = _result.After.RewardLimit.GetDailyFarmedResult() });
        window.UpdateRewardLimitTimer(player.RewardLimit.RewardLimitDate().Value - RehearsedResult.Now);
        window.SetPlayerExpUpdates(player, 640);
        window.SetDropTeam(player);
        window.SetAchievements(participants, summary.Achievements);
        window.SetLeagueData(summary.LeagueTransition, player, _result.Catalog, 28);
        if (name == "result") window.SwitchWindows();
        if (name == "result-video") Open<IPostCombatVideoAdPopup>().SetData(1860, 2790, 12, 18, 1, 1, 50);
    }

    private T Open<T>() where T : class, IExtendedWindow
    {
        var window = (T)new WindowFactory(
            ContentCommand.Types.Assemblies, true, _screen.Templates, _screen, _screen.Game.TharnDb).CreateWindow<T>()!;
        while (!((IWindow)window).IsReady) Thread.Sleep(1);
        window.Show();
        return window;
    }
}
