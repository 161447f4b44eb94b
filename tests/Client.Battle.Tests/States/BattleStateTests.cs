using System.Numerics;
using Client.Screens;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle.Tests;

/// <summary>What a player goes through, from the first match into the next.</summary>
public sealed class BattleStateTests : IDisposable
{
    private readonly MadeUpMatch _match = new();

    public void Dispose() => _match.Dispose();

    [Fact]
    public void AMatchLeadsFromChoiceOverFightAndDeathToItsResultAndIntoTheNext()
    {
        _match.Step();
        Assert.True(_match.IsShown<ITharnSelectWindow>());
        Enter(5, "5 at 0");
        Assert.True(_match.IsShown<IHudWindow>() && _match.IsShown<IMiniMapWindow>() && !_match.IsShown<ITharnSelectWindow>());

        Die();
        Assert.True(_match.IsShown<IDeathWindow>() && !_match.IsShown<IKillCamWindow>() && !_match.IsShown<IHudWindow>());
        _match.Fight.State.WorldState[MadeUpMatch.Me]!.DelDead();
        _match.Step();
        Assert.True(_match.IsShown<IKillCamWindow>() && !_match.IsShown<IDeathWindow>());
        // Each screen is filled in every frame, also in the one in which it opens.
        Assert.Equal(MadeUpMatch.FramesInAStep, _match.Updaters.KillCamUpdates);
        _match.Updaters.SelectionUpdates = 0;
        _match.Step(() => _match.Screen<IKillCamWindow>().Close.Set());
        Assert.Equal(MadeUpMatch.FramesInAStep, _match.Updaters.SelectionUpdates);

        // A tower of the player's team is a place to come back at.
        _match.Fight.AddTower('A', Vector3.Zero, CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        _match.Updaters.Chosen = 6;
        _match.Step();
        Assert.True(_match.IsShown<IChooseSpawnPointWindow>());
        _match.PressKey(Key.Escape);
        Assert.True(_match.IsShown<ITharnSelectWindow>());
        _match.Avatar.TharnInited = true;
        _match.Step();

        _match.Fight.State.WorldState.Match[SingletonUtils.EntityId]!.StateId = MatchState.PostCombat;
        _match.Step();
        Assert.True(_match.IsShown<IMatchResultWindow>() && !_match.IsShown<IPostCombatStatisticWindow>());
        Assert.Equal(MadeUpMatch.FramesInAStep, _match.Updaters.EndUpdates);
        // The result stays when the match itself goes.
        _match.Gameplay.State = GameplayModelState.Idle;
        _match.PressKey(Key.Escape);
        _match.Press<IMatchResultWindow>("SkipClick");
        Assert.True(_match.IsShown<IPostCombatStatisticWindow>() && !_match.IsShown<IMatchResultWindow>());
        _match.PrepareMatch();
        _match.Step(() => _match.Screen<IPostCombatStatisticWindow>().Continue.Set());
        _match.Step();

        Assert.Equal(
            [
                "Null to TharnSelect", "TharnSelect to Battle", "Battle to Death", "Death to TharnSelect",
                "TharnSelect to SpawnPointSelect",
                "SpawnPointSelect to TharnSelect", "TharnSelect to Battle", "Battle to Result", "Result to Disposing",
                "Null to TharnSelect",
            ],
            _match.Switches);
        Assert.Equal(2, _match.Updaters.Battles);
        Assert.False(_match.HasLeft);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoDiesBehindTheTableSeesHisDeathHoweverHeLeavesIt(bool byKey)
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.PressKey(Key.Escape);
        Die();
        Assert.True(_match.IsShown<IMatchStatisticWindow>());
        _match.PressKey(byKey ? Key.Escape : Key.Tab);
        Assert.True(_match.IsShown<IDeathWindow>() && !_match.IsShown<ITharnSelectWindow>());

        _match.Fight.State.WorldState[MadeUpMatch.Me]!.DelDead();
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, true));
        Assert.True(_match.IsShown<IMatchStatisticWindow>());
        _match.PressKey(Key.Escape);
        Assert.True(_match.IsShown<IKillCamWindow>() && !_match.IsShown<IMatchStatisticWindow>() && !_match.IsShown<ISettingsWindow>());
    }

    [Fact]
    public void TheDeadReadWhoDidItAndComeBackWhereTheyChose()
    {
        _match.Step();
        Enter(5, "5 at 0");
        Die(killer: MadeUpMatch.Me + 1);
        Assert.Equal("Nadir", _match.Watch<IDeathWindow>().Told["Initialize"]![1]);
        _match.Fight.State.WorldState[MadeUpMatch.Me]!.DelDead();
        _match.Step();
        _match.Step(() => _match.Screen<IKillCamWindow>().Close.Set());
        _match.Fight.AddTower('A', Vector3.Zero, CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        _match.Updaters.Chosen = 6;
        _match.Step();
        _match.Watch<IChooseSpawnPointWindow>().Answers["get_SelectedPoint"] = 40u;
        // Back from the table nobody is told to choose what he has chosen.
        _match.PressKey(Key.Tab);
        Assert.True((bool)_match.Watch<IChooseSpawnPointWindow>().Told["SetTutorial"]![1]!);
        _match.Press<IChooseSpawnPointWindow>("GoBattle");
        Assert.Equal("6 at 40", _match.Gameplay.Calls.Last());
    }

    [Fact]
    public void WhoLacksTheMapIsToldAndGoesHome()
    {
        using var match = new MadeUpMatch(maps: new ScriptableMapDb(new MapDb()));
        match.Step();
        Assert.True(match.IsShown<ICommonDialog>());
        Assert.Empty(match.Switches);
        match.Step(() => match.Screen<ICommonDialog>().Close.Set());
        Assert.False(match.IsShown<ICommonDialog>());
        Assert.Equal(GameplayModelState.Idle, match.Gameplay.State);
    }

    [Fact]
    public void TheTableAndTheWayOutAreOpenAtAnyTime()
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.PressKey(Key.Escape);
        Assert.Equal("Battle to Pause", _match.Switches.Last());
        Assert.False(Runtime.Current.Input.WantsMouseCaptured);
        _match.Step(() => _match.Screen<ISettingsWindow>().Leave.Set());
        Assert.True(_match.IsShown<ILeaveMatchPopup>());
        _match.Step(() => _match.Screen<ILeaveMatchPopup>().Close.Set());
        Assert.False(_match.IsShown<ILeaveMatchPopup>());
        _match.PressKey(Key.Escape);
        Assert.True(Runtime.Current.Input.WantsMouseCaptured);
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, true));
        Assert.Equal((true, false), (_match.IsShown<IMatchStatisticWindow>(), _match.IsShown<IMiniMapWindow>()));
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, false));
        Assert.Equal((false, true), (_match.IsShown<IMatchStatisticWindow>(), _match.IsShown<IMiniMapWindow>()));

        _match.Step(() => _match.Screen<ILeaveMatchPopup>().Leave.Set());
        Assert.Equal("Battle to Disposing", _match.Switches.Last());
        Assert.True(_match.HasLeft);
    }

    [Fact]
    public void APointerStaysFreeWhileControlIsHeldAndUntilItsFingerIsLifted()
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.PressKey(Key.Escape);
        var input = Runtime.Current.Input;
        input.SetKey(Key.LeftControl, true);
        // Caught for a single frame it would be elsewhere afterwards.
        Runtime.Current.InputPhase += StayFree;
        _match.PressKey(Key.Escape);
        Assert.Equal("Pause to Battle", _match.Switches.Last());
        input.SetTouches([new Touch(0, default, default, TouchPhase.Began)]);
        input.SetKey(Key.LeftControl, false);
        _match.Step();
        _match.Step();
        Runtime.Current.InputPhase -= StayFree;
        input.SetTouches([]);
        _match.Step();
        Assert.True(input.WantsMouseCaptured);

        void StayFree() => Assert.False(input.WantsMouseCaptured);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoClosesTheWindowIsAskedAsIfHeLeft(bool closesAgain)
    {
        _match.Step();
        Enter(5, "5 at 0");
        Close();
        Assert.True(_match.IsShown<ILeaveMatchPopup>());
        _match.Step(() => _match.Screen<ILeaveMatchPopup>().Close.Set());
        Assert.False(_match.IsShown<ILeaveMatchPopup>());

        // Whatever happens meanwhile, the question waits for an answer, and the second half of a double click is none.
        Close();
        Close();
        Die();
        Assert.Equal((true, false), (_match.IsShown<ILeaveMatchPopup>(), Runtime.Current.IsQuitting));
        _match.Watch<ILeaveMatchPopup>().Answers["get_" + nameof(ILeaveMatchPopup.IsRead)] = true;
        if (closesAgain) Close();
        else _match.Step(() => _match.Screen<ILeaveMatchPopup>().Leave.Set());
        Assert.True(Runtime.Current.IsQuitting);
        Assert.Equal(closesAgain, _match.Gameplay.State != GameplayModelState.Idle);

        void Close() => _match.Step(Runtime.Current.Close);
    }

    [Fact]
    public void WhoClosesTheWindowAsHisCreatureEntersIsAskedInTheFight()
    {
        _match.Step();
        _match.Fight.AddTower('A', Vector3.Zero, CapturePointState.Captured, RehearsedFight.OwnTeam, 1);
        _match.Updaters.Chosen = 5;
        _match.Step();
        _match.Step(Runtime.Current.Close);
        Assert.True(_match.IsShown<IChooseSpawnPointWindow>() && _match.IsShown<ILeaveMatchPopup>());
        _match.Avatar.TharnInited = true;
        _match.Step();
        Assert.True(_match.IsShown<IHudWindow>() && _match.IsShown<ILeaveMatchPopup>());
    }

    [Fact]
    public void WhoClosesTheWindowAfterAMatchIsNotAsked()
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.Fight.State.WorldState.Match[SingletonUtils.EntityId]!.StateId = MatchState.PostCombat;
        _match.Step();
        Assert.Equal("Battle to Result", _match.Switches.Last());
        _match.Step(Runtime.Current.Close);
        Assert.True(Runtime.Current.IsQuitting);
    }

    [Fact]
    public void WhoLetsTheTableGoOnlyThenStaysInThePauseThatHeOpenedMeanwhile()
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, true));
        _match.PressKey(Key.Escape);
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, false));
        Assert.Equal("Battle to Pause", _match.Switches.Last());
        Assert.True(_match.IsShown<IMatchStatisticWindow>());
        _match.PressKey(Key.Tab);
        Assert.Equal("Pause to Battle", _match.Switches.Last());
    }

    [Fact]
    public void TheTableIsHeldUpInTheChoiceAndInTheKillCamToo()
    {
        _match.Step();
        HoldTable<ITharnSelectWindow>();
        Enter(5, "5 at 0");
        Die();
        _match.Fight.State.WorldState[MadeUpMatch.Me]!.DelDead();
        _match.Step();
        HoldTable<IKillCamWindow>();

        void HoldTable<T>() where T : class, Client.View.IExtendedWindow
        {
            _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, true));
            Assert.True(_match.IsShown<IMatchStatisticWindow>() && !_match.IsShown<T>());
            _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, false));
            Assert.True(_match.IsShown<T>() && !_match.IsShown<IMatchStatisticWindow>());
        }
    }

    [Fact]
    public void WhoFallsWithTheTableHeldUpHasItAgainInTheKillCam()
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, true));
        Die();
        Assert.True(_match.IsShown<IDeathWindow>() && !_match.IsShown<IMatchStatisticWindow>());
        _match.Fight.State.WorldState[MadeUpMatch.Me]!.DelDead();
        _match.Step();
        Assert.True(_match.IsShown<IMatchStatisticWindow>() && !_match.IsShown<IKillCamWindow>());
        _match.Step(() => Runtime.Current.Input.SetKey(Key.Tab, false));
        Assert.True(_match.IsShown<IKillCamWindow>() && !_match.IsShown<IMatchStatisticWindow>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheSettingsStayOpenWhenTheKillCamsTimeIsUp(bool asksToLeave)
    {
        _match.Step();
        Enter(5, "5 at 0");
        Die();
        _match.Fight.State.WorldState[MadeUpMatch.Me]!.DelDead();
        _match.PressKey(Key.Escape);
        if (asksToLeave) _match.Step(() => _match.Screen<ISettingsWindow>().Leave.Set());
        _match.Fight.State.Time += 1000;
        _match.Step();
        Assert.Equal((true, asksToLeave), (_match.IsShown<ISettingsWindow>(), _match.IsShown<ILeaveMatchPopup>()));

        if (asksToLeave) _match.Step(() => _match.Screen<ILeaveMatchPopup>().Close.Set());
        else _match.Step(() => _match.Screen<ISettingsWindow>().Close.Set());
        Assert.Equal("Death to TharnSelect", _match.Switches.Last());
    }

    [Fact]
    public void StatisticsGoOutEachMinuteOfTheMatchAndAtItsEnd()
    {
        Wait(65);
        Wait(65);
        _match.Fight.State.WorldState.Match[SingletonUtils.EntityId]!.StateId = MatchState.PostCombat;
        Wait(70);
        _match.PrepareMatch();
        _match.Step(() => _match.Screen<IPostCombatStatisticWindow>().Continue.Set());
        Assert.Equal(["minute_1", "minute_2", "final"], Periods());

        IEnumerable<string> Periods() =>
            _match.Events.Where(line => line.StartsWith("player_battle_finish_technical")).Select(line => line.Split([' ', '='])[4]);

        void Wait(double seconds)
        {
            for (var end = Runtime.Current.Clock.UnscaledTime + seconds; Runtime.Current.Clock.UnscaledTime < end;) _match.Step();
        }
    }

    [Fact]
    public void WhoComesBackAfterALostConnectionPlaysOn()
    {
        Lose();
        _match.Step(() => _match.Screen<IGameNoConnectionPopup>().Reconnect.Set());
        Assert.Contains("reconnect", _match.Gameplay.Calls);
        Assert.False(_match.IsShown<IGameNoConnectionPopup>());
        Assert.Equal("TharnSelect to Battle", _match.Switches.Last());
    }

    [Fact]
    public void WhoCannotComeBackIsAskedAgainAndMayLeave()
    {
        Lose();
        _match.Gameplay.Answer = GameplayModelState.Disconnected;
        _match.Step(() => _match.Screen<IGameNoConnectionPopup>().Reconnect.Set());
        Assert.True(_match.IsShown<IGameNoConnectionPopup>());
        _match.Step(() => _match.Screen<IGameNoConnectionPopup>().LeaveGame.Set());
        Assert.Equal("Battle to Disposing", _match.Switches.Last());
        Assert.True(_match.HasLeft);
    }

    [Fact]
    public void AMatchThatIsGoneIsSaidToBe()
    {
        Lose();
        _match.Gameplay.Answer = GameplayModelState.Disconnected;
        _match.Gameplay.GameWasNotFoundOnLastGameConnection = true;
        _match.Step(() => _match.Screen<IGameNoConnectionPopup>().Reconnect.Set());
        Assert.True(_match.IsShown<IGameNotFoundPopup>());
        _match.Press<IGameNotFoundPopup>("Confirmed");
        Assert.Equal("Battle to Disposing", _match.Switches.Last());
        Assert.True(_match.HasLeft);
    }

    [Fact]
    public void AMatchThatDoesNotBeginAsksWhetherToTryAgain()
    {
        _match.Gameplay.Answer = GameplayModelState.Idle;
        _match.Step();
        Assert.True(_match.HasLeft);
        _match.Gameplay.Answer = GameplayModelState.Game;
        _match.Step(() => _match.Screen<INextMatchWindow>().Play.Set());
        Assert.Equal(["Null to TharnSelect"], _match.Switches);
    }

    private void Enter(uint creature, string wish)
    {
        _match.Updaters.Chosen = creature;
        _match.Step();
        Assert.Equal(wish, _match.Gameplay.Calls.Last());
        _match.Avatar.TharnInited = true;
        _match.Step();
    }

    private void Die(uint killer = 0)
    {
        _match.Gameplay.Next = () =>
        {
            var dead = _match.Fight.State.WorldState[MadeUpMatch.Me]!.AddDead();
            (dead.RespawnTick, dead.KillerId) = (_match.Fight.State.Time, killer);
            _match.Avatar.TharnInited = false;
        };
        _match.Step();
    }

    private void Lose()
    {
        _match.Step();
        Enter(5, "5 at 0");
        _match.Gameplay.State = GameplayModelState.Disconnected;
        _match.Step();
        Assert.True(_match.IsShown<IGameNoConnectionPopup>());
    }
}
