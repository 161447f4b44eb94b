/*
 * Runs whole matches in a coroutine, without a backend or real time. Each mode loads its own
 * content and prefabs, and each map then gets a match from DebugMatchFactory, filled with bots and
 * updated until it is ready to dispose. Matches run one after another, and each is disposed before
 * the next starts and before the physics resources they share are released.
 */
using System.Collections;
using Engine;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Tests;

/// <summary>
/// A scene that tests the match: it plays every mode on every map with bots, as fast as the frames allow, and tells the log.
/// </summary>
public sealed class MechanicsTestBehaviour : Component
{
    private const int Seed = 485163226;
    private const int StepsPerFrame = 200;

    protected override void OnCreated() => Runtime.Routines.Start(TestAllMapsWithRandomDropTeams(), this);

    private IEnumerator TestAllMapsWithRandomDropTeams()
    {
        foreach (var mode in Enum.GetValues<MatchMode>())
        {
            EngineLog.Info($"Testing mode: {mode}...");
            var content = new GameContent(Runtime.Content!);
            using var templates = new PrefabsProvider(new DirectResourceProvider(Runtime.Content!, Runtime));
            var physics = new PhysicsPrefabProvider(content.TharnDb, content.MapDb, templates);
            physics.InitResources();
            var matches = new Net.DebugMatchFactory(content, physics, new EngineTimeService());
            for (var i = 0; i < content.MapDb.EntryCount; i++)
            {
                var mapId = content.MapDb.GetSettingsAt(i).MetaId;
                EngineLog.Info("Testing " + mapId + "...");
                // Complete runs all build steps within this frame. The seed depends on the map's
                // index only, so a map has the same seed in every mode: index 2 gives 485163228.
                using var game = matches.Create(new Net.DebugMatch(mapId, mode, Seed + i)).Complete();
                for (var place = 0; place < content.GamePlaySettings.MaxPlayersPerMatch; place++)
                    game.ClientManager.ConnectBot($"b{place}", $"Bot{place}");

                var lastMatchState = game.MatchState;
                for (var step = 1; game.MatchState != MatchState.ReadyToDispose; step++)
                {
                    if (game.MatchState != lastMatchState) EngineLog.Info($"GameInstance MatchState = {game.MatchState}");
                    lastMatchState = game.MatchState;
                    // Update ticks only when more than one tick's time has gathered, so the first
                    // call just stores 0.05 s and each later call runs one tick. The 200 steps
                    // between two yields are thus about 10 s of match time.
                    game.Update(GameState.TickDurationSec);
                    if (step % StepsPerFrame == 0) yield return null;
                }

                var kills = game.CurrentGameState.WorldState.AvatarStatistic.Sum(static statistic => statistic.Row.Kills);
                EngineLog.Info($"{kills} kills in {game.CurrentGameState.Time} ticks.");
                EngineLog.Info(mapId + " done.");
            }

            physics.ReleaseResources();
        }

        EngineLog.Info("MECHANICS TEST FINISHED!");
    }
}
