/// <summary>A new database, which goes with its trial. Declare it before the backend, so that nobody writes any more by then.</summary>
/// <param name="place">A folder, or the connection string of a PostgreSQL database, which stays.</param>
internal sealed class TrialDatabase(string place) : IDisposable
{
    private readonly string? _file = Directory.Exists(place) ? Path.Combine(Path.GetFullPath(place), $"bench-{Guid.NewGuid():N}.db") : null;

    public string Address => _file ?? place;

    public void Dispose()
    {
        if (_file is null) return;
        foreach (var part in Directory.GetFiles(place, Path.GetFileName(_file) + "*")) File.Delete(part);
    }
}
