namespace Backend;

/// <summary>How much is allowed: so much at once, and no more than so much a second in the long run.</summary>
internal sealed record Rate(double AtOnce, double PerSecond);

/// <summary>What somebody may still do. Whoever rests saves up again.</summary>
internal sealed class Allowance(Rate rate, TimeProvider? time = null)
{
    private readonly TimeProvider _time = time ?? TimeProvider.System;
    private double _spent;
    private long _spentAt;

    /// <summary>Not even one more is allowed now.</summary>
    public bool IsOver
    {
        get
        {
            lock (this) return Recover() + 1 > rate.AtOnce;
        }
    }

    public bool HasRested
    {
        get
        {
            lock (this) return Recover() == 0;
        }
    }

    /// <summary>Takes so much in any case, and tells how long it takes until that would have been allowed.</summary>
    public TimeSpan Spend(double amount = 1)
    {
        lock (this)
        {
            _spent = Recover() + amount;
            return TimeSpan.FromSeconds(Math.Max((_spent - rate.AtOnce) / rate.PerSecond, 0));
        }
    }

    /// <summary>Takes one, unless that is too much.</summary>
    public bool TrySpend()
    {
        lock (this)
        {
            if (IsOver) return false;
            Spend();
            return true;
        }
    }

    /// <summary>What was spent and is not made up for yet.</summary>
    private double Recover()
    {
        var now = _time.GetTimestamp();
        _spent = Math.Max(_spent - (_time.GetElapsedTime(_spentAt, now).TotalSeconds * rate.PerSecond), 0);
        _spentAt = now;
        return _spent;
    }
}

/// <summary>The allowances of many, such as addresses or players. Those who have rested need no memory.</summary>
internal sealed class Allowances(Rate rate, TimeProvider? time = null)
    : Recollection<Allowance>(_ => new(rate, time), static allowance => allowance.HasRested);

/// <summary>What is known of many, each by a name, for as long as it matters.</summary>
internal class Recollection<T>(Func<string, T> begin, Predicate<T> isOver)
{
    private readonly Dictionary<string, T> _known = [];
    private int _enough = 1000;

    public T Of(string who)
    {
        lock (_known)
        {
            if (_known.TryGetValue(who, out var known)) return known;
            if (_known.Count >= _enough)
            {
                foreach (var (old, _) in _known.Where(one => isOver(one.Value)).ToList()) _known.Remove(old);
                _enough = Math.Max(1000, 2 * _known.Count);
            }

            return _known[who] = begin(who);
        }
    }
}
