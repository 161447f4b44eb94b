using Nexarch.Domain.Events;
using Nexarch.Domain.Model;

namespace Nexarch.Infrastructure;

/// <summary>
/// Whether a player's hooks of one kind can be left out. They rest once all of them ran and changed nothing, until something changes that
/// they look at, or until a moment comes that they wait for.
/// </summary>
internal sealed class HooksRest
{
    private ObservedThings? _things;
    private DateTimeOffset _from;
    private DateTimeOffset _until;

    public bool Covers(DateTimeOffset now) => _things is not null && _from <= now && now < _until;

    public void Begin(ObservedThings things, DateTimeOffset from, DateTimeOffset until) => (_things, _from, _until) = (things, from, until);

    public void End() => _things = null;

    public void Note(IEvent change)
    {
        if (_things is { } things && things.IsChangedBy(change)) End();
    }
}
