using Client.Sound;
using Client.Testing;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle.Tests;

/// <summary>What ten players hear in a match of the game's own creatures.</summary>
public sealed class CueTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    [Fact]
    public void NoCueWaitsForWhatNeverHappens()
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        using var game = new DebugMatchFactory(content.Content, content.Templates, new SpeedUpTimeService())
            .Create(new DebugMatch("Map01", MatchMode.Conquest, Seed: 7) { Bots = 10 }).Complete();
        var sound = new Loudspeaker();
        var cues = new Dictionary<uint, BattleCues>();
        var seen = new GameState(new GameState.GameStatePools());
        var unheard = typeof(CueSounds).GetFields().Select(cue => (string)cue.GetRawConstantValue()!).ToHashSet();
        while (unheard.Count > 0 && game.MatchState < MatchState.PostCombat)
        {
            game.Tick();
            seen.Copy(game.CurrentGameState);
            seen.ServerTime = seen.Time;
            foreach (var id in seen.WorldState.Avatar.ComponentIds)
            {
                var dealt = new List<Damage>();
                foreach (var damage in seen.WorldState.OutgoingDamageHistory[id]!)
                {
                    if (damage.Tick == seen.Time) dealt.Add(damage);
                }

                if (!cues.TryGetValue(id, out var ear)) cues.Add(id, ear = new BattleCues(sound));
                ear.Update(seen, id, dealt);
            }

            unheard.ExceptWith(sound.Played.Select(played => played.Name));
            sound.Played.Clear();
        }

        Assert.Empty(unheard);
    }

    [Fact]
    public void TheKillThatEndsAMatchIsHeardAndNothingAfterIt()
    {
        const uint Killer = 2;
        var state = new GameState(new GameState.GameStatePools());
        var match = state.WorldState.CreateEntity(SingletonUtils.EntityId);
        match.AddMatch().StateId = MatchState.Combat;
        var (sound, kills) = (new Loudspeaker(), match.AddKillEvents());
        var cues = new BattleCues(sound);
        Hear(10);
        sound.Played.Clear();
        match.Match!.StateId = MatchState.PostCombat;
        Fall(11);
        Assert.Equal(CueSounds.Kill, Assert.Single(sound.Played).Name);
        Fall(12);
        Assert.Single(sound.Played);

        void Fall(int tick)
        {
            (kills.Add().KillerId, kills.CmpAt(kills.Count - 1).Time) = (Killer, tick);
            Hear(tick);
        }

        void Hear(int tick)
        {
            state.ServerTime = tick;
            cues.Update(state, Killer, []);
        }
    }
}
