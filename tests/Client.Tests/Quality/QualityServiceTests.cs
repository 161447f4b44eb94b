/*
 * Feeds QualityService made-up frames and checks when it moves between the presets High and Low.
 * Play calls Update at a constant frame rate on a clock that runs on through the whole test, so
 * ten minutes of play need no ten minutes. Screen takes the renderer's place: it keeps the
 * settings last applied and says whether there is room for more.
 */
using Client.Quality;
using Engine;
using Tharn.Net.Gameplay;

namespace Client.Tests.Quality;

public sealed class QualityServiceTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly Screen _screen = new();
    private readonly QualityService _service;
    private double _time;

    public QualityServiceTests()
    {
        var content = FolderSource.FindAbove("content").Folder;
        _service = new QualityService(_screen, name => File.ReadAllText(Path.Combine(content, name.ToLowerInvariant() + ".json")), true);
        _service.Initialize(null, null, true);
    }

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void ASlowMachineStepsDownAndUpAgainAfterTheCoolDown()
    {
        // At 15 frames a second nine seconds are too few to step down and eleven are enough. At 60
        // the service is still on Low after eight seconds and back on High after ten.
        Play(9, 15);
        Assert.Equal("High", _service.PresetName);
        Play(2, 15);
        Assert.Equal("Low", _service.PresetName);
        Assert.False(_screen.Applied.Shadows);
        Play(8, 60);
        Assert.Equal("Low", _service.PresetName);
        Play(2, 60);
        Assert.Equal("High", _service.PresetName);
        Assert.True(_screen.Applied.Shadows);
    }

    [Fact]
    public void AFirstStartThatBuildsShadersIsNotTakenForASlowMachine()
    {
        // Thirty seconds at 4 frames must not count while shaders are built. Nor may they be held
        // against the player later: nine slow seconds still leave High, as on a fresh start.
        _runtime.Graphics.IsBuilding = true;
        Play(30, 4);
        _runtime.Graphics.IsBuilding = false;
        Play(9, 15);
        Assert.Equal("High", _service.PresetName);
        Play(2, 15);
        Assert.Equal("Low", _service.PresetName);
    }

    /// <summary>A minimised window is drawn in no time.</summary>
    [Fact]
    public void FramesThatNobodySeesMakeNoFastMachine()
    {
        Play(11, 15);
        _runtime.SetPaused(true);
        // Ten such seconds bring High back in the first test, so sixty would surely do it if
        // paused frames counted.
        Play(60, 60);
        _runtime.SetPaused(false);
        Play(9, 25);
        Assert.Equal("Low", _service.PresetName);
    }

    [Fact]
    public void WhoCannotBearMoreTriesItMoreAndMoreSeldom()
    {
        Play(11, 15);
        var changes = 0;
        var last = _service.PresetName;
        for (var second = 0; second < 600; second++)
        {
            // Low runs fast and High slowly, so each step up is soon taken back. At the first
            // test's pace of about ten seconds each way, 600 seconds would bring some 60 changes;
            // at most 14 are allowed, so the waits have to grow.
            Play(1, _service.PresetName == "Low" ? 60 : 15);
            if (_service.PresetName != last) changes++;
            last = _service.PresetName;
        }

        Assert.InRange(changes, 4, 14);
    }

    /// <summary>The frame rate is only kept because the picture is small: there is no room for more.</summary>
    [Fact]
    public void APictureThatGivesWayGetsNoMoreToDraw()
    {
        Play(11, 15);
        _screen.HasRoom = false;
        Play(60, 33);
        Assert.Equal("Low", _service.PresetName);
    }

    [Fact]
    public void WithoutAutomaticSwitchingOnlyPeopleStep()
    {
        _service.SetActivePresetAutoSwitch = false;
        Play(30, 5);
        Assert.Equal("High", _service.PresetName);
        // People can still step down by hand. The result tells whether there was a lower preset to
        // go to, which the second call no longer finds.
        Assert.True(_service.DowngradeQuality());
        Assert.False(_service.DowngradeQuality());
    }

    private void Play(double seconds, int rate)
    {
        // _time carries over to the next call, so several calls make one unbroken stretch. Play(2,
        // 15) gives about 30 updates of 1/15 second.
        for (var end = _time + seconds; _time < end; _time += 1.0 / rate) _service.Update(new TimeData(1f / rate, _time, _time));
    }

    private sealed class Screen : ITharnQualityController
    {
        public bool HasRoom { get; set; } = true;

        public TharnCommonSettings Applied { get; private set; } = new();

        public void ApplyQualitySettings(TharnCommonSettings settings) => Applied = settings;
    }
}
