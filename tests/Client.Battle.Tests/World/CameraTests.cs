using System.Numerics;
using Engine;
using Engine.Physics;
using Match.Testing;
using Tharn.Content;
using Tharn.Sim.Physics;

namespace Client.Battle.Tests;

public sealed class CameraTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly TharnWorld _world;
    private readonly BattleCameraView _camera;
    private readonly TharnCameraSettings _settings;

    public CameraTests()
    {
        _world = new TharnWorld(new TestArena { HasRoof = true }, "Camera");
        _world.InitMap(TestArena.MapId);
        var content = BattleStage.OpenContent();
        _camera = BattleStage.NewCamera(_world, content);
        _settings = content.Load<CameraSettings>("camera.asset").Settings.For(3.5f);
        _camera.SetCameraSettings(_settings);
        _camera.InitializeCamera(Quaternion.Identity);
    }

    private Transform Eye => _camera.BattleCamera.Transform;

    [Fact]
    public void NothingHidesTheCreatureInAnyFrameAndTheCameraStaysCalm()
    {
        var random = new Random(4);
        var (hidden, jumps) = (new List<string>(), 0);
        for (var walk = 0; walk < 60; walk++)
        {
            var position = new Vector3(random.Next(-78, 78), 1.75f, random.Next(-78, 78));
            if (IsInWall(position)) continue;
            _camera.InitializeCamera(Rotations.Yaw(random.Next(360)));
            Settle();
            for (var frame = 0; frame < 80; frame++)
            {
                // A hand that turns and then rests, and a creature that runs until something stops it.
                var way = Vector3.Transform(new Vector3(0, 0, 0.4f), Rotations.Yaw(walk * 50));
                var isMoving = frame < 40 && !_world.Raycast(position, way, out RayHit _, 2, 1 << LayerIds.Geometry);
                if (isMoving) position += way;
                if (frame < 40) _camera.UpdateRotation(new Vector2(random.Next(-40, 40), random.Next(-20, 20)));
                var before = Eye.Position;
                Follow(position);
                // It comes to rest with the hand, and never swings to and fro between two places.
                if (Vector3.Distance(before, Eye.Position) > (frame > 75 ? 0.05f : frame > 40 ? 1.2f : float.MaxValue)) jumps++;
                if (Eye.Position.Y <= 0) hidden.Add($"walk {walk}, frame {frame}: under the ground at {Eye.Position}");
                var sight = position + _camera.CameraPivotRotatedOffset - Eye.Position;
                if (_world.Raycast(Eye.Position, sight, out RayHit _, sight.Length(), 1 << LayerIds.CameraBlock))
                    hidden.Add($"walk {walk}, frame {frame}: {position} from {Eye.Position}");
            }
        }

        Assert.Empty(hidden);
        Assert.Equal(0, jumps);
    }

    /// <summary>As where a cliff leans over whoever presses against it.</summary>
    [Fact]
    public void StaysBelowARoofThatTouchesTheCreature()
    {
        for (var yaw = 0; yaw < 360; yaw += 30)
        {
            _camera.InitializeCamera(Rotations.Yaw(yaw));
            for (var frame = 0; frame < 60; frame++) Follow(new Vector3(40, 1.75f, 0));
            Assert.InRange(Eye.Position.Y, 0, 3);
        }
    }

    [Fact]
    public void ComesNearerBeforeAWallStandsInItsWay()
    {
        var random = new Random(8);
        List<string> leaps = [];
        for (var walk = 0; walk < 200; walk++)
        {
            var position = new Vector3(random.Next(-78, 78), 1.75f, random.Next(-78, 78));
            if (IsInWall(position)) continue;
            _camera.InitializeCamera(Rotations.Yaw(random.Next(360)));
            for (var frame = 0; frame < 60; frame++) Follow(position, 60);
            var (speed, from) = (random.Next(-7, 7), FindOffset(position));
            for (var frame = 1; frame <= 60; frame++)
            {
                // An arm needs a moment to move.
                _camera.UpdateRotation(new Vector2(speed * MathF.Min(frame / 8f, 1), 0) / _settings.RotationInputMultiplier);
                Follow(position, 60);
                var to = FindOffset(position);
                if (Vector3.Distance(from, to) > 1.5f) leaps.Add($"walk {walk}, frame {frame} at {position}: from {from} to {to}");
                from = to;
            }
        }

        Assert.Empty(leaps);
    }

    [Fact]
    public void LooksOverTheCreatureWhereAWallBesideItWouldCoverTheCrosshair()
    {
        // Past the end of a high block, which begins right before the creature's shoulder.
        var beside = new Vector3(8, 1.75f, 27);
        _camera.InitializeCamera(Rotations.Yaw(90));
        for (var frame = 0; frame < 120; frame++) Follow(beside);
        Assert.False(_world.Raycast(Eye.Position, Eye.Forward, out RayHit _, 20, 1 << LayerIds.Geometry));
        Assert.True(Eye.Position.Y > beside.Y + _camera.CameraPivotRotatedOffset.Y + 0.5f, $"{Eye.Position}");
    }

    [Fact]
    public void AWallBesideTheCreaturePassesTheCrosshairInAMoment()
    {
        // Around the end of a high block, which begins right before the creature's shoulder.
        var (covered, free) = (0, 0);
        for (var place = 0; place < 40; place++)
        {
            var position = new Vector3(4 + (place % 8), 1.75f, 27 + (place / 8 * 0.7f));
            if (IsInWall(position)) continue;
            foreach (var way in new[] { -1, 1 })
            {
                _camera.InitializeCamera(Rotations.Yaw(90 - (60 * way)));
                for (var frame = 0; frame < 120; frame++)
                {
                    _camera.UpdateRotation(new Vector2(way, 0) / _settings.RotationInputMultiplier);
                    Follow(position, 60);
                    if (MeetsWall(position + _camera.CameraPivotRotatedOffset, 30)) continue;
                    free++;
                    if (MeetsWall(Eye.Position + (Eye.Forward * _camera.BattleCamera.Clearing), 5)) covered++;
                }
            }
        }

        Assert.True(covered < free * 0.04f, $"{covered} of {free}");
    }

    [Theory]
    [InlineData(96)]
    [InlineData(220)]
    public void AHandOnTheTableTurnsAsFarOnEveryScreen(float density)
    {
        _runtime.Screen.Density = density;
        _runtime.Input.WantsMouseCaptured = true;
        // 30 cm aside and 3 cm up, with 800 counts an inch.
        _runtime.Input.MoveMouse(default, new Vector2(9450, 945));
        new DesktopControls(_runtime, new KeyboardControls(_runtime.Input)).Update();
        var degrees = CameraControlButton.InputDelta * _settings.RotationInputMultiplier;
        Assert.Equal(360, degrees.X, 3f);
        Assert.Equal(36, degrees.Y, 0.3f);
    }

    [Fact]
    public void ShowsItsArmWhileItsSettingsSaySo()
    {
        _settings.DisplayDebugLines = true;
        Follow(BattleStage.Open);
        var pivot = BattleStage.Open + _camera.CameraPivotRotatedOffset;
        Assert.Equal([(BattleStage.Open, pivot), (pivot, Eye.Position)], FindLines().Take(2));
        _settings.DisplayDebugLines = false;
        Follow(BattleStage.Open);
        _runtime.Step(0.05);
        Assert.Empty(FindLines());
    }

    [Fact]
    public void StepsAsideFromAWallAtItsShoulderAndKeepsItsDistance()
    {
        // Along a high block on the right, whose side is at z = 26.5.
        var beside = new Vector3(18, 1.75f, 27.85f);
        _camera.InitializeCamera(Rotations.Yaw(90));
        for (var frame = 0; frame < 120; frame++) Follow(beside);
        Assert.InRange(Eye.Position.Z, 26.6f, 30);
        Assert.True(Vector3.Distance(Eye.Position, beside) > _settings.HorizontalOffset * 0.8f, $"{Eye.Position}");
    }

    [Fact]
    public void WhoStopsBehindAWallKeepsWhatIsUnderHisCrosshair()
    {
        // Along a high block on the right, which ends at x = 20.
        _camera.InitializeCamera(Rotations.Yaw(90));
        var place = new Vector3(14, 1.75f, 27.85f);
        for (; place.X < 28; place.X += 0.2f) Follow(place);
        for (var frame = 0; frame < 5; frame++) Follow(place);
        var seen = Eye.Position + (Eye.Forward * 15);
        for (var frame = 0; frame < 60; frame++) Follow(place);
        Assert.InRange(Vectors.Angle(Eye.Forward, seen - Eye.Position), 0, 0.3f);
    }

    /// <summary>Also with a wall behind him, where there is less room than usual.</summary>
    [Fact]
    public void WhoseHandRestsKeepsWhatIsUnderHisCrosshair()
    {
        var random = new Random(5);
        List<string> lost = [];
        for (var turn = 0; turn < 200; turn++)
        {
            var place = new Vector3(random.Next(-78, 78), 1.75f, random.Next(-78, 78));
            if (IsInWall(place)) continue;
            _camera.InitializeCamera(Rotations.Yaw(random.Next(360)));
            for (var frame = 0; frame < 60; frame++) Follow(place - (Vector3.UnitX * (frame < 2 ? 0.1f * (2 - frame) : 0)), 60);
            var speed = new Vector2(random.Next(-6, 7), 0) / _settings.RotationInputMultiplier;
            for (var frame = 0; frame < 40; frame++)
            {
                _camera.UpdateRotation(frame < 30 ? speed : Vector2.Zero);
                Follow(place, 60);
            }

            // Only what hides him or his target moves the view.
            if (_camera.FindFlaws() is { Unseen: > 0.5f } or { IsBehindWall: true } or { IsBehindGun: true }) continue;
            var seen = Eye.Position + (Eye.Forward * 40);
            for (var frame = 0; frame < 60; frame++) Follow(place, 60);
            var angle = Vectors.Angle(Eye.Forward, seen - Eye.Position);
            if (angle > 0.3f) lost.Add($"{angle} degrees at {place}");
        }

        Assert.Empty(lost);
    }

    [Fact]
    public void SeesWiderWhereItMustStandNearerSoThatTheCreatureStaysInThePicture()
    {
        Settle();
        var usual = _camera.BattleCamera.FieldOfView;
        // The back is right at a high block, whose side is at z = 26.5.
        for (var frame = 0; frame < 120; frame++) Follow(new Vector3(18, 1.75f, 27.9f));
        Assert.True(_camera.BattleCamera.FieldOfView > usual * 1.2f, $"{_camera.BattleCamera.FieldOfView} degrees");
        Assert.InRange(_camera.FindFlaws().Unseen, 0, 0.5f);
        Settle();
        Assert.Equal(usual, _camera.BattleCamera.FieldOfView, 0.1f);
    }

    [Fact]
    public void AWallBehindTheCreatureMakesNobodySeeWiderFromAbove()
    {
        Settle();
        var usual = _camera.BattleCamera.FieldOfView;
        var beforeAWall = new Vector3(18, 1.75f, 27.9f);
        for (var frame = 0; frame < 120; frame++) Follow(beforeAWall);
        _camera.UpdateCameraView(beforeAWall, Quaternion.Identity, null, 1000, 1000, false, 1 / 30f, false, 0, isArtilleryMode: true);
        Assert.Equal(usual, _camera.BattleCamera.FieldOfView, 0.1f);
    }

    /// <summary>Over the walls one sees farther than the arena goes.</summary>
    [Theory]
    [InlineData(45, -40, 0)]
    [InlineData(45, -40, 90)]
    [InlineData(45, -40, 180)]
    [InlineData(45, -40, 270)]
    // At the end of the arena, and nearly along it.
    [InlineData(76, -40, 30)]
    [InlineData(76, -40, 150)]
    public void SeesFromAboveWhatLiesWhereThePlayerLookedAlsoIfThatWasTheHorizon(float x, float z, float yaw)
    {
        var place = new Vector3(x, BattleStage.Open.Y, z);
        _camera.InitializeCamera(Rotations.FromEuler(-12, yaw, 0));
        _camera.UpdateRotation(Vector2.Zero);
        for (var frame = 0; frame < 120; frame++) Follow(place);
        // His hand still goes up.
        _camera.UpdateRotation(new Vector2(0, 40));
        _camera.UpdateCameraView(place, Quaternion.Identity, null, 1000, 1000, false, 1 / 30f, false, 0, isArtilleryMode: true);
        Assert.True(Eye.Position.Y > 50, $"The camera stayed at {Eye.Position}.");
        Assert.True(_world.Raycast(Eye.Position, Eye.Forward, out RayHit seen, 300, 1 << LayerIds.Geometry));
        Assert.True(Vector3.Dot(seen.Point - place, Rotations.Forward(Rotations.Yaw(yaw))) > 0, $"It sees {seen.Point}.");
    }

    /// <summary>The crosshair is beside the creature: what is under it lies aside, the more the nearer it is.</summary>
    [Theory]
    [InlineData(-12)]
    [InlineData(8)]
    [InlineData(45)]
    public void LooksTheSameWayFromAboveAndAgainAsItComesBack(float pitch)
    {
        _camera.InitializeCamera(Rotations.FromEuler(pitch, 30, 0));
        _camera.UpdateRotation(Vector2.Zero);
        Settle();
        var before = Eye.Rotation;
        Rise();
        Assert.Equal(30, Rotations.ToEuler(Eye.Rotation).Y, 0.1f);
        Follow(BattleStage.Open);
        Assert.Equal(0, Rotations.Angle(before, Eye.Rotation), 0.1f);

        Rise(new Vector2(0, 1));
        Follow(BattleStage.Open);
        Assert.Equal(30, Rotations.ToEuler(Eye.Rotation).Y, 0.1f);
    }

    /// <summary>He looks at the horizon first, and the arena ends here nearer and there farther away, or right behind him.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(77)]
    public void FollowsTheHandAlsoFromAboveAndTremblesNowhere(float x)
    {
        var place = new Vector3(x, BattleStage.Open.Y, -30);
        _camera.InitializeCamera(Rotations.FromEuler(-12, 0, 0));
        _camera.UpdateRotation(Vector2.Zero);
        for (var frame = 0; frame < 120; frame++) Follow(place);
        for (var turned = 0; turned < 360; turned += 9) Assert.True(Move(new Vector2(40, 0)) > 0.1f, $"It stands still after {turned} degrees.");
        for (var frame = 0; frame < 200; frame++) Move(new Vector2(0, 40));
        Assert.Equal(0, Move(new Vector2(0, 40)), 0.01f);

        float Move(Vector2 hand)
        {
            var before = Eye.Position;
            _camera.UpdateRotation(hand);
            _camera.UpdateCameraView(place, Quaternion.Identity, null, 1000, 1000, false, 1 / 30f, false, 0, isArtilleryMode: true);
            return Vector3.Distance(before, Eye.Position);
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void FollowsTheHandInTheSameFrameAndAsFarAtEveryFrameRate(int rate)
    {
        Settle(rate);
        var before = Rotations.ToEuler(Eye.Rotation).Y;
        _camera.UpdateRotation(new Vector2(50, 0));
        Follow(BattleStage.Open, rate);
        var turned = Vectors.WrapAngle(Rotations.ToEuler(Eye.Rotation).Y - before);
        Assert.Equal(50 * _settings.RotationInputMultiplier.X, turned, 0.05f);

        Follow(BattleStage.Open, rate);
        Assert.Equal(turned, Vectors.WrapAngle(Rotations.ToEuler(Eye.Rotation).Y - before), 0.05f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void StopsBeforeItTurnsOver(int direction)
    {
        Settle();
        for (var frame = 0; frame < 200; frame++)
        {
            _camera.UpdateRotation(new Vector2(0, 100 * direction));
            Follow(BattleStage.Open);
            Assert.True(Vector3.Dot(Eye.Up, Vector3.UnitY) >= 0, $"Upside down after {frame} frames.");
        }

        Assert.Equal(-direction, Math.Sign(Vectors.WrapAngle(Rotations.ToEuler(_camera.CameraRotation).X)));
    }

    /// <summary>The arm follows a steep look only part of the way, so the land there could turn the view.</summary>
    [Theory]
    [InlineData(-30)]
    [InlineData(35)]
    public void NoEdgeOfAWallTurnsTheView(float pitch)
    {
        // Before a high block, whose side is at z = 26.5.
        var place = new Vector3(18, 1.75f, 30);
        _camera.InitializeCamera(Rotations.FromEuler(pitch, 0, 0));
        _camera.UpdateRotation(Vector2.Zero);
        for (var frame = 0; frame < 120; frame++) Follow(place);
        var height = Eye.Forward.Y;
        for (var frame = 0; frame < 360; frame++)
        {
            _camera.UpdateRotation(new Vector2(1 / _settings.RotationInputMultiplier.X, 0));
            Follow(place);
            Assert.Equal(height, Eye.Forward.Y, 0.001f);
        }
    }

    /// <summary>In the open, and before a wall that has sent the camera aside.</summary>
    [Theory]
    [InlineData(45, -40)]
    [InlineData(18, 30)]
    public void TheCrosshairStaysOnWhatItWasOnThroughTheScope(float x, float z)
    {
        var place = new Vector3(x, 1.75f, z);
        _camera.InitializeCamera(Rotations.FromEuler(-12, 0, 0));
        _camera.UpdateRotation(Vector2.Zero);
        for (var frame = 0; frame < 120; frame++) Follow(place);
        var seen = Eye.Position + (Eye.Forward * 40);
        for (var frame = 0; frame < 120; frame++)
        {
            Follow(place, isZoomedIn: frame < 60);
            Assert.InRange(Vectors.Angle(Eye.Forward, seen - Eye.Position), 0, 0.1f);
        }
    }

    [Fact]
    public void LooksNearerThroughTheScopeAndBackAgain()
    {
        Settle();
        var wide = _camera.BattleCamera.FieldOfView;
        for (var frame = 0; frame < 60; frame++) Follow(BattleStage.Open, isZoomedIn: true);
        Assert.True(_camera.BattleCamera.FieldOfView < wide * 0.7f, $"{_camera.BattleCamera.FieldOfView} of {wide} degrees");
        for (var frame = 0; frame < 60; frame++) Follow(BattleStage.Open);
        Assert.Equal(wide, _camera.BattleCamera.FieldOfView, 0.1f);
    }

    [Fact]
    public void DrawsBackFromADeathWhateverTheHandDoes()
    {
        Settle();
        var near = Vector3.Distance(Eye.Position, BattleStage.Open);
        _camera.ShowDeathSequence();
        Die(1.5f);
        var farther = Vector3.Distance(Eye.Position, BattleStage.Open);
        var rotation = Eye.Rotation;
        Assert.True(farther > near + 2, $"{near} -> {farther}");

        // Neither a second death nor the mouse disturbs it.
        _camera.ShowDeathSequence();
        _camera.UpdateRotation(new Vector2(300, 0));
        Die(1.5f);
        Assert.True(Vector3.Distance(Eye.Position, BattleStage.Open) > farther);
        Assert.Equal(Rotations.ToEuler(rotation).Y, Rotations.ToEuler(Eye.Rotation).Y, 0.5f);

        _camera.StopSequence();
        _camera.InitializeCamera(Quaternion.Identity);
        Settle();
        Assert.Equal(near, Vector3.Distance(Eye.Position, BattleStage.Open), 0.5f);
    }

    [Fact]
    public void ATremblingTargetDoesNotMakeAnInertValueTremble()
    {
        var value = new InertialInterpolatedFloat(1, 0.5f, 0, 0.01f);
        value.InertiaOn();
        var seen = new List<float>();
        for (var frame = 0; frame < 20; frame++)
        {
            _runtime.Step(0.05);
            value.Update(frame % 2 == 0 ? 1.2f : 0.8f, 0.05f, 10, false);
            seen.Add(value.Value);
        }

        Assert.True(seen.Distinct().Count() <= 2, string.Join(", ", seen));
        for (var frame = 0; frame < 40; frame++)
        {
            _runtime.Step(0.05);
            value.Update(2, 0.05f, 10, false);
        }

        Assert.Equal(2, value.Value);
    }

    public void Dispose()
    {
        _camera.Dispose();
        _world.Dispose();
        _runtime.Dispose();
    }

    private void Settle(int rate = 30)
    {
        for (var frame = 0; frame < 4 * rate; frame++) Follow(BattleStage.Open, rate);
    }

    private void Die(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f) _runtime.Step(0.05);
    }

    /// <summary>Into the view from above, where the hand moves as soon as it can.</summary>
    private void Rise(Vector2 hand = default)
    {
        for (var frame = 0; frame < 2; frame++)
        {
            _camera.UpdateRotation(hand);
            _camera.UpdateCameraView(
                BattleStage.Open, Quaternion.Identity, null, 1000, 1000, false, 1 / 30f, false, 0, isArtilleryMode: true);
        }
    }

    private void Follow(Vector3 position, int rate = 30, bool isZoomedIn = false)
    {
        _runtime.Step(1.0 / rate);
        _camera.UpdateCameraView(position, Quaternion.Identity, null, 1000, 1000, isZoomedIn, 1f / rate, false, 0, false);
    }

    private bool MeetsWall(Vector3 from, float most) => _world.Raycast(from, Eye.Forward, out RayHit _, most, 1 << LayerIds.Geometry);

    /// <summary>From the pivot to the camera, whichever way it looks.</summary>
    private Vector3 FindOffset(Vector3 position) => Vector3.Transform(
        Eye.Position - position - _camera.CameraPivotRotatedOffset, Quaternion.Conjugate(_camera.CameraRotation));

    private IEnumerable<(Vector3 From, Vector3 To)> FindLines()
    {
        _runtime.Step(0);
        return _runtime.Tracked<Renderer>().ToArray().OfType<LineRenderer>().Where(line => line.Enabled)
            .Select(line => (line.Points[0], line.Points[1]));
    }

    private bool IsInWall(Vector3 position)
    {
        var middle = new Vector3(0, 1.75f, 0);
        return !_world.Physics.Fits(new CharacterShape(middle, 1.2f, 3.5f, 0.5f, 45), 1 << LayerIds.Geometry, position - middle, 0.1f);
    }
}
