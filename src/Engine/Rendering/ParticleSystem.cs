using System.Numerics;

namespace Engine;

/// <summary>A live particle. Code may read, change and write back whole arrays of them.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;

    /// <summary>Seconds left.</summary>
    public float RemainingLifetime;

    /// <summary>Seconds in all.</summary>
    public float StartLifetime;

    public float StartSize;
    public Color StartColor;

    /// <summary>Degrees.</summary>
    public float Rotation;

    /// <summary>Free for the emitter's use; also decides this particle's draws from ranges.</summary>
    public uint Seed;

    /// <summary>From 0 at birth to 1 at death.</summary>
    public readonly float Age => StartLifetime > 0 ? Math.Clamp(1 - (RemainingLifetime / StartLifetime), 0, 1) : 1;
}

/// <summary>What an explicit emission sets; the rest comes from the system.</summary>
public struct ParticleEmission
{
    public Vector3? Position;
    public Vector3? Velocity;
    public float? Lifetime;
    public float? Size;
    public Color? Color;
    public uint? Seed;
}

public sealed class ParticleBurst
{
    /// <summary>Seconds after the start.</summary>
    public float Time;

    public FloatRange Count = 1;
}

public enum ParticleShapeKind
{
    Cone,
    Sphere,
    Box,
    Circle,

    /// <summary>A line along x; particles leave it along y.</summary>
    Edge,
}

/// <summary>Where particles are born, and which way they leave.</summary>
public sealed class ParticleShape
{
    public bool Enabled = true;
    public ParticleShapeKind Kind;
    public Vector3 Position;

    /// <summary>Euler degrees.</summary>
    public Vector3 Rotation;

    public float Radius = 0.1f;

    /// <summary>A sphere or circle gives birth only on its rim.</summary>
    public bool IsHollow;

    /// <summary>Half the opening of a cone, in degrees.</summary>
    public float Angle = 25;

    public Vector3 Size = Vector3.One;
}

/// <summary>Which way the picture of a particle looks.</summary>
public enum ParticleFacing
{
    Camera,

    /// <summary>It lies flat, with its top along the object's forward axis.</summary>
    Sky,

    /// <summary>Along its flight, as a ring of smoke does.</summary>
    Travel,
}

public enum SubEmitterTrigger
{
    Birth,
    Death,
    Manual,
}

public sealed class SubEmitter
{
    public ParticleSystem? System;
    public SubEmitterTrigger Trigger;
}

/// <summary>
/// Many short-lived pictures that fly by simple rules. They move only while somebody can see them
/// (<see cref="Runtime.IsDrawn"/>); <see cref="Simulate"/> moves them anyhow.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>Metres a second, of the fastest object whose wake has room from the start.</summary>
    private const float FastestEmitter = 120;

    private readonly SeededRandom _random;
    private Particle[] _particles = [];
    private float _time;
    private float _owed;
    private Vector3 _lastPlace;

    public float Duration = 5;
    public bool Loops = true;
    public bool PlaysOnStart = true;
    public float Delay;
    public float SimulationSpeed = 1;
    public int MaxParticles = 1000;
    public FloatRange StartLifetime = 5;
    public FloatRange StartSpeed = 5;
    public FloatRange StartSize = 1;
    public FloatRange StartRotation = 0;
    public Color StartColor = Color.White;

    /// <summary>Particles stay where they are in the world when the object moves.</summary>
    public bool UsesWorldSpace;

    public bool UsesUnscaledTime;
    public float Gravity;

    /// <summary>The share of its speed that a particle loses in a second.</summary>
    public float Drag;

    public float RateOverTime = 10;

    /// <summary>Particles for each metre that the object moves, spread along its way. For those that stay in the world.</summary>
    public float RateOverDistance;

    public List<ParticleBurst> Bursts = [];
    public ParticleShape Shape = new();

    /// <summary>Null for no change. The factors go over a particle's age from 0 to 1.</summary>
    public Curve? SizeOverLife;

    public Curve? SpeedOverLife;
    public Gradient? ColorOverLife;
    public Vector3 VelocityOverLife;

    /// <summary>Degrees in a second.</summary>
    public FloatRange Spin = 0;

    public List<SubEmitter> SubEmitters = [];

    /// <summary>How much longer than wide a particle is for each metre a second; 0 for pictures that always face the camera.</summary>
    public float Stretch;

    public ParticleFacing Facing;

    /// <summary>
    /// From 0 to 1: how far a picture that faces something else still turns to the camera, so that it is never a mere line.
    /// </summary>
    public float Lean;

    /// <summary>Drawn in place of flat pictures.</summary>
    public Mesh? Mesh;

    public ParticleSystem() => _random = new SeededRandom(InstanceId);

    /// <summary>A <see cref="UiParticles"/> beside it shows the particles.</summary>
    public bool IsDrawnByCanvas { get; internal set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Playing and not past its end.</summary>
    public bool IsEmitting { get; private set; }

    public int ParticleCount { get; private set; }

    public ReadOnlySpan<Particle> Particles => _particles.AsSpan(0, ParticleCount);

    public override (Vector3 Min, Vector3 Max) LocalBounds
    {
        get
        {
            if (ParticleCount == 0) return default;
            var (min, max, size) = (new Vector3(float.MaxValue), new Vector3(float.MinValue), 0f);
            foreach (ref readonly var particle in Particles)
            {
                min = Vector3.Min(min, particle.Position);
                max = Vector3.Max(max, particle.Position);
                size = Math.Max(size, MathF.Max(particle.StartSize, SizeOf(particle)) + (particle.Velocity.Length() * Stretch));
            }

            if (!UsesWorldSpace) return (min - new Vector3(size), max + new Vector3(size));
            var centre = Transform.InverseTransformPoint((min + max) / 2);
            var reach = new Vector3(((max - min).Length() / 2) + size);
            return (centre - reach, centre + reach);
        }
    }

    /// <summary>This particle's size now.</summary>
    public float SizeOf(in Particle particle) => particle.StartSize * (SizeOverLife?.Evaluate(particle.Age) ?? 1);

    public Color ColorOf(in Particle particle) =>
        ColorOverLife is null ? particle.StartColor : particle.StartColor * ColorOverLife.Evaluate(particle.Age);

    public void Play(bool withChildren = true)
    {
        if (!IsPlaying || !IsEmitting) (_time, _lastPlace) = (-Delay, Transform.Position);
        IsPlaying = IsEmitting = true;
        if (withChildren) ForChildren(static system => system.Play());
    }

    /// <summary>Emits no more; what flies lives to its end unless it is cleared.</summary>
    public void Stop(bool withChildren = true, bool clears = false)
    {
        IsEmitting = false;
        if (clears) Clear(false);
        if (!withChildren) return;
        if (clears) ForChildren(static system => system.Stop(true, true));
        else ForChildren(static system => system.Stop());
    }

    public void Clear(bool withChildren = true)
    {
        ParticleCount = 0;
        if (withChildren) ForChildren(static system => system.Clear());
    }

    /// <summary>Makes room now for those that code will emit. For what the system emits by itself it has room from the start.</summary>
    public void Reserve(int count)
    {
        count = Math.Min(count, MaxParticles);
        if (count > _particles.Length) Array.Resize(ref _particles, count);
    }

    public void Emit(int count)
    {
        for (; count > 0; count--) Emit(default(ParticleEmission));
    }

    /// <summary>One particle. False where the system is full.</summary>
    public bool Emit(in ParticleEmission emission)
    {
        if (ParticleCount >= MaxParticles) return false;
        if (ParticleCount >= _particles.Length) Reserve(Math.Max(ParticleCount * 2, 16));
        var (place, way) = Shape.Enabled ? Birth(_random) : (Vector3.Zero, Vector3.UnitZ);
        if (UsesWorldSpace)
        {
            place = Transform.TransformPoint(place);
            way = Transform.TransformDirection(way);
        }

        var lifetime = emission.Lifetime ?? StartLifetime.At(_random.Value());
        _particles[ParticleCount++] = new Particle
        {
            Position = emission.Position ?? place,
            Velocity = emission.Velocity ?? way * StartSpeed.At(_random.Value()),
            RemainingLifetime = lifetime,
            StartLifetime = lifetime,
            StartSize = emission.Size ?? StartSize.At(_random.Value()),
            StartColor = emission.Color ?? StartColor,
            Rotation = StartRotation.At(_random.Value()),
            Seed = emission.Seed ?? _random.Next(),
        };
        IsPlaying = true;
        if (SubEmitters.Count > 0) Trigger(SubEmitterTrigger.Birth, _particles[ParticleCount - 1].Position);
        return true;
    }

    /// <summary>Copies the live particles and answers how many.</summary>
    public int GetParticles(Span<Particle> target)
    {
        var count = Math.Min(target.Length, ParticleCount);
        _particles.AsSpan(0, count).CopyTo(target);
        return count;
    }

    public void SetParticles(ReadOnlySpan<Particle> particles)
    {
        var count = Math.Min(particles.Length, MaxParticles);
        Reserve(count);
        particles[..count].CopyTo(_particles);
        ParticleCount = count;
    }

    /// <summary>Fires a sub-emitter once for each live particle.</summary>
    public void TriggerSubEmitter(int index)
    {
        if (index < 0 || index >= SubEmitters.Count || SubEmitters[index].System is not { } system) return;
        for (var particle = 0; particle < ParticleCount; particle++) system.EmitAt(ToWorld(_particles[particle].Position));
    }

    /// <summary>Moves time on by so many seconds.</summary>
    public void Simulate(float seconds)
    {
        if (!IsPlaying) return;
        seconds *= SimulationSpeed;
        Fly(seconds);
        if (IsEmitting && RateOverDistance > 0) EmitOverDistance();
        if (IsEmitting) EmitOverTime(seconds);
        if (!IsEmitting && ParticleCount == 0) IsPlaying = false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var life = StartLifetime.Max;
        var rounds = Loops && Duration > 0 ? MathF.Ceiling(life / Duration) + 1 : 1;
        // A slow frame bears more at once than it lets die.
        var count = (RateOverTime + (RateOverDistance * FastestEmitter)) * (life + 0.25f);
        foreach (var burst in Bursts) count += burst.Count.Max * rounds;
        Reserve((int)MathF.Min(MathF.Ceiling(count), MaxParticles));
    }

    protected override void OnEnabled()
    {
        if (PlaysOnStart) Play(false);
    }

    protected override void OnDisabled()
    {
        Stop(false, true);
        IsPlaying = false;
    }

    protected override void OnLateUpdate()
    {
        if (Runtime.IsDrawn) Simulate(UsesUnscaledTime ? Clock.UnscaledDeltaTime : Clock.DeltaTime);
    }

    private void Fly(float seconds)
    {
        var kept = 0;
        var slowing = MathF.Exp(-Drag * seconds);
        for (var index = 0; index < ParticleCount; index++)
        {
            var particle = _particles[index];
            particle.RemainingLifetime -= seconds;
            if (particle.RemainingLifetime <= 0)
            {
                if (SubEmitters.Count > 0) Trigger(SubEmitterTrigger.Death, particle.Position);
                continue;
            }

            particle.Velocity = (particle.Velocity * slowing) - new Vector3(0, Gravity * 9.81f * seconds, 0);
            var speed = SpeedOverLife?.Evaluate(particle.Age) ?? 1;
            particle.Position += ((particle.Velocity * speed) + VelocityOverLife) * seconds;
            if (Spin != default) particle.Rotation += Spin.At((particle.Seed >> 8) / 16777215f) * seconds;
            _particles[kept++] = particle;
        }

        ParticleCount = kept;
    }

    private void EmitOverTime(float seconds)
    {
        var from = _time;
        _time += seconds;
        if (_time <= 0) return;
        EmitBursts(_random, Math.Max(from, 0), _time);

        _owed += RateOverTime * (Math.Min(_time, Duration) - Math.Max(from, 0));
        var count = (int)_owed;
        if (count > 0)
        {
            _owed -= count;
            Emit(Math.Min(count, MaxParticles));
        }

        if (_time < Duration) return;
        if (!Loops)
        {
            IsEmitting = false;
            return;
        }

        // The next round has begun already.
        _time = Duration > 0 ? _time % Duration : 0;
        EmitBursts(_random, 0, _time);
    }

    private void EmitOverDistance()
    {
        var (from, here) = (_lastPlace, Transform.Position);
        var step = Vectors.Normalize(here - from) / RateOverDistance;
        for (var count = Math.Min((int)(Vector3.Distance(from, here) * RateOverDistance), MaxParticles); count > 0; count--)
        {
            from += step;
            if (Emit(default(ParticleEmission))) _particles[ParticleCount - 1].Position += from - here;
        }

        _lastPlace = from;
    }

    private void EmitBursts(SeededRandom random, float from, float to)
    {
        foreach (var burst in Bursts)
        {
            if (burst.Time >= from && burst.Time < to) Emit((int)burst.Count.At(random.Value()));
        }
    }

    private (Vector3 Place, Vector3 Way) Birth(SeededRandom random)
    {
        Vector3 place, way;
        switch (Shape.Kind)
        {
            case ParticleShapeKind.Sphere:
                place = random.InBall() * Shape.Radius;
                way = place == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(place);
                break;
            case ParticleShapeKind.Box:
                place = new Vector3(random.Value() - 0.5f, random.Value() - 0.5f, random.Value() - 0.5f) * Shape.Size;
                way = Vector3.UnitZ;
                break;
            case ParticleShapeKind.Circle:
                place = new Vector3(random.InDisc() * Shape.Radius, 0);
                way = place == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(place);
                break;
            case ParticleShapeKind.Edge:
                place = new Vector3((random.Value() - 0.5f) * 2 * Shape.Radius, 0, 0);
                way = Vector3.UnitY;
                break;
            default:
                var disc = random.InDisc();
                place = new Vector3(disc * Shape.Radius, 0);
                var (sine, cosine) = MathF.SinCos(Shape.Angle * Vectors.RadiansPerDegree * disc.Length());
                way = new Vector3(Vectors.Normalize(disc) * sine, cosine);
                break;
        }

        if (Shape is { IsHollow: true, Kind: ParticleShapeKind.Sphere or ParticleShapeKind.Circle }) place = way * Shape.Radius;
        if (Shape.Rotation != Vector3.Zero)
        {
            var rotation = Rotations.FromEuler(Shape.Rotation);
            (place, way) = (Vector3.Transform(place, rotation), Vector3.Transform(way, rotation));
        }

        return (place + Shape.Position, way);
    }

    private Vector3 ToWorld(Vector3 position) => UsesWorldSpace ? position : Transform.TransformPoint(position);

    private void Trigger(SubEmitterTrigger trigger, Vector3 position)
    {
        foreach (var sub in SubEmitters)
        {
            if (sub.Trigger == trigger && sub.System is { } system && system != this) system.EmitAt(ToWorld(position));
        }
    }

    private void EmitAt(Vector3 worldPosition)
    {
        var count = 0;
        foreach (var burst in Bursts) count += (int)burst.Count.Max;
        var position = UsesWorldSpace ? worldPosition : Transform.InverseTransformPoint(worldPosition);
        for (count = Math.Max(count, 1); count > 0; count--) Emit(new ParticleEmission { Position = position });
    }

    private void ForChildren(Action<ParticleSystem> action)
    {
        foreach (var child in Transform.Children)
        {
            if (child.GetComponent<ParticleSystem>() is { } system) action(system);
        }
    }
}
