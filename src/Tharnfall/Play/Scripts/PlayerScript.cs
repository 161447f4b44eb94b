using Engine;

namespace Tharnfall.Play;

/// <summary>Plays by pressing keys and moving the mouse as a person would, and says afterwards whether all went well.</summary>
public sealed class PlayerScript
{
    private readonly Runtime _runtime;
    private readonly ScriptFile _file;
    private readonly PlayedClient _client;
    private readonly ScriptHands _hands;
    private readonly ScriptedFighter _fighter;
    private readonly ScriptedChooser _chooser;
    private readonly ScriptedHome _home;
    private readonly Milestones _milestones;
    private readonly Predicate<Milestone> _isReached;

    /// <summary>Counted from when there is a client: the clock has also run while content was built.</summary>
    private readonly double _deadline;

    public PlayerScript(Runtime runtime, ScriptFile file, PlayedClient client)
    {
        (_runtime, _file, _client) = (runtime, file, client);
        _hands = new ScriptHands(runtime.Input);
        _fighter = new ScriptedFighter(client, _hands, file.Steps);
        _chooser = new ScriptedChooser(client, _hands, file.ReadsSeconds);
        _home = new ScriptedHome(client, _hands, file.ReadsSeconds);
        _milestones = new Milestones(client);
        _isReached = _milestones.Has;
        _deadline = runtime.Clock.UnscaledTime + file.WithinSeconds;
    }

    /// <summary>What the script was to go through and has not.</summary>
    public IEnumerable<Milestone> Missed => _file.Until.Where(milestone => !_milestones.Has(milestone));

    /// <summary>Once a frame, where the player's own keys would come in, so that everything sees them.</summary>
    public void Play()
    {
        var clock = _runtime.Clock;
        if (_client.Battle is null) _fighter.Restart();
        if (_client.IsFighting) _fighter.Play(clock.UnscaledDeltaTime);
        _chooser.Play(clock.UnscaledDeltaTime);
        _home.Play(clock.UnscaledDeltaTime);
        _hands.Report();
        if (_file.Until.Length == 0) return;
        _milestones.Watch();
        if (clock.UnscaledTime > _deadline || Array.TrueForAll(_file.Until, _isReached)) _runtime.Quit();
    }
}
