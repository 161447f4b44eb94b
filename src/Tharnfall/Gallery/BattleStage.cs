using System.Numerics;
using Engine;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>A staged fight at a tower, to judge the whole picture and to measure it.</summary>
internal sealed class BattleStage(Runtime runtime, Kiln kiln)
{
    private static readonly (string Animal, string Weapon, bool IsOwn, float X, float Z, float Degrees, float Pace)[] Fighters =
    [
        ("sprinter", "repeater", true, -0.4f, -24.5f, 2, 0.95f),
        ("bruiser", "rockets", false, -4.5f, -7.5f, 170, 0.5f),
        ("clubtail", "kettle", true, 5.5f, -15, -14, 0.7f),
        ("horned", "repeater", false, 9, 1, 205, 0.8f),
        ("sailback", "rockets", false, -14, 3, 140, 0.6f),
        ("longneck", "lance", true, 14, -18, -20, 0.3f),
    ];

    private readonly List<ModelInstance> _animals = [];

    /// <summary>The first is the one that the camera follows.</summary>
    public IReadOnlyList<ModelInstance> Animals => _animals;

    public Camera Camera { get; private set; } = null!;

    public void Show()
    {
        var stage = new Stage(runtime, kiln);
        Camera = stage.Camera;
        stage.AddArena("basin");
        var effects = new StagedEffects(kiln);
        var animals = _animals;
        foreach (var (animal, weapon, isOwn, x, z, degrees, pace) in Fighters)
        {
            var model = kiln.Creature(animal);
            var heading = degrees * MathF.PI / 180;
            var instance = stage.AddAnimal(model, kiln.Weapon(weapon), isOwn ? Stage.Tide : Stage.Ember, new Vector3(x, 0, z), heading);
            var stroll = instance.AddComponent<Stroll>();
            (stroll.Speed, stroll.Ground) = (model.Rig!.Body!.Manner.Run * pace, stage.Ground!);
            animals.Add(instance);
        }

        Aim(effects, animals[0], animals[1], Color.FromBytes(0x3A, 0xA0, 0xFF));
        Aim(effects, animals[3], animals[2], Color.FromBytes(0xFF, 0x7A, 0x1C));
        effects.AddBlast(new Vector3(-7, stage.Ground!(-7, -12) + 0.6f, -12), 1.1f);

        var follow = stage.Camera.AddComponent<FollowCamera>();
        (follow.Target, follow.Length, follow.Hip) = (animals[0].Transform, 7.2f, 1.96f);
    }

    private static void Aim(StagedEffects effects, ModelInstance shooter, ModelInstance target, Color color)
    {
        var gait = shooter.GetComponent<Gait>()!;
        var way = shooter.Transform.InverseTransformDirection(target.Transform.Position - shooter.Transform.Position);
        gait.AimYaw = MathF.Atan2(way.X, way.Z);
        effects.AddShots(shooter.GetComponentInChildren<Turret>()!, target.Transform.Position + new Vector3(0, 2.4f, 0), color);
    }

    /// <summary>Walks up and down a line.</summary>
    private sealed class Stroll : Component
    {
        private Vector3 _middle;

        public float Speed;
        public Func<float, float, float> Ground = static (_, _) => 0;

        protected override void OnStarted() => _middle = Transform.Position;

        protected override void OnUpdate()
        {
            var away = MathF.Sin((float)Clock.Time * 0.8f) * Speed / 0.8f * 0.5f;
            var at = _middle + (Transform.Forward * away);
            Transform.Position = at with { Y = Ground(at.X, at.Z) };
        }
    }

    private sealed class FollowCamera : Component
    {
        public Transform Target = null!;
        public float Length;
        public float Hip;

        protected override void OnLateUpdate()
        {
            var (ahead, right, at) = (Target.Forward, Target.Right, Target.Position);
            Transform.Position = at - (ahead * ((Length * 0.46f) + 3.3f)) + (right * (0.4f + (Length * 0.10f)))
                + new Vector3(0, (Hip * 1.42f) + 1.5f, 0);
            Transform.LookAt(at + (ahead * 10) + (right * 0.6f) + new Vector3(0, Hip * 0.95f, 0));
        }
    }
}
