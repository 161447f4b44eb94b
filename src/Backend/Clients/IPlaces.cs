namespace Backend.Clients;

/// <summary>Tells how many clients are connected here, and operators from where.</summary>
public interface IPlaces
{
    int ConnectionCount { get; }

    /// <summary>A row for all, and for those who have most.</summary>
    IEnumerable<object> Describe();
}
