using System.Numerics;
using Engine;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Steps, arrivals and deaths: what a creature's body does by itself.</summary>
public sealed class BodyFxView(FxEngine engine, IFxProvider fxProvider)
{
    public const string LightStep = "step_light.prefab";
    public const string HeavyStep = "step_heavy.prefab";
    public const string Arrival = "arrival.prefab";
    public const string Fall = "fall.prefab";

    /// <summary>Metres from the middle to the flank.</summary>
    private const float HeavyRadius = 1.3f;

    private readonly Body[] _bodies = new Body[12];
    private readonly int[] _steps = [FindFx(fxProvider, LightStep), FindFx(fxProvider, HeavyStep)];
    private readonly int _arrival = FindFx(fxProvider, Arrival);
    private readonly int _fall = FindFx(fxProvider, Fall);

    public void Update(GameStateModel model, ITharnBodyView bodies)
    {
        for (var index = 0; index < Math.Min(model.Players.Count, _bodies.Length); index++)
        {
            ref readonly var player = ref model.Players[index];
            ref var body = ref _bodies[index];
            if (player.IsAlive != body.IsAlive)
            {
                // Nobody hears how those fell whom the match began with.
                if (body.IsKnown) Spawn(player.IsAlive ? _arrival : _fall, player.IsAlive ? player.Position : body.Position);
                (body.IsAlive, body.IsKnown, body.Position) = (player.IsAlive, true, player.Position);
            }

            if (!player.IsAlive || index >= bodies.Count || bodies[index].Body.IsGone()) continue;
            var way = player.Position - body.Position;
            body.Position = player.Position;
            body.Way += new Vector2(way.X, way.Z).Length();
            var isHeavy = bodies[index].Body!.Controller?.Radius > HeavyRadius;
            var stride = isHeavy ? 2.6f : 1.7f;
            if (body.Way < stride) continue;
            body.Way %= stride;
            // Somebody who was moved by an ability has made no step, and dust must not betray who hides.
            if (way.LengthSquared() < 4 && AvatarHelpers.IsVisibleByEnemy(model.GameState, model.ClientId, player.AvatarId))
                Spawn(_steps[isHeavy ? 1 : 0], player.Position);
        }
    }

    private static int FindFx(IFxProvider fxProvider, string name) => fxProvider.Find<FxParticleEffect>(name)?.EffectId ?? -1;

    private void Spawn(int fx, Vector3 position)
    {
        if (fx >= 0) engine.SpawnEffect(fx, position, new Vector3(-90, 0, 0));
    }

    private struct Body
    {
        public bool IsKnown;
        public bool IsAlive;
        public Vector3 Position;

        /// <summary>Metres since the last step.</summary>
        public float Way;
    }
}
