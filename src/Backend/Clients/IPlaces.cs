namespace Backend.Clients;

/// <summary>Tells operators how many clients are connected, and from where.</summary>
public interface IPlaces
{
    /// <summary>A row for all, and for those who have most.</summary>
    IEnumerable<object> Describe();
}
