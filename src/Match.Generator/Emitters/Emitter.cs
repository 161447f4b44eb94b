using MatchGenerator.Model;

namespace MatchGenerator.Emitters;

/// <summary>Makes one generated file for each table set. It starts inside the set's namespace.</summary>
public abstract class Emitter
{
    /// <summary>What the file holds, for its name.</summary>
    public abstract string Product { get; }

    public abstract void Emit(TableSet set, CodeWriter code);
}
