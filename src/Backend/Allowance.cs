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
{
    private readonly Dictionary<string, Allowance> _used = [];
    private int _enough = 1000;

    public Allowance Of(string who)
    {
        lock (_used)
        {
            if (_used.TryGetValue(who, out var known)) return known;
            if (_used.Count >= _enough)
            {
                foreach (var (rested, _) in _used.Where(one => one.Value.HasRested).ToList()) _used.Remove(rested);
                _enough = Math.Max(1000, 2 * _used.Count);
            }

            return _used[who] = new(rate, time);
        }
    }
}
