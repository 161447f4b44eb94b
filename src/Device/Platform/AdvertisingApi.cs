namespace VX.NativeServices;

/// <summary>Whether advertisers may follow the player from one app to the next.</summary>
public enum IdfaTrackingAuthorizationStatus
{
    NotDetermined = 0,
    Restricted = 1,
    Denied = 2,
    Authorized = 3,
}

/// <summary>On some platforms the device itself asks that of the player. This one does not, so nothing is ever determined.</summary>
public static class AdvertisingApi
{
    public static IdfaTrackingAuthorizationStatus GetCurrentTrackingAuthorizationStatus() => IdfaTrackingAuthorizationStatus.NotDetermined;

    public static Task<IdfaTrackingAuthorizationStatus> RequestTrackingAuthorization() =>
        Task.FromResult(GetCurrentTrackingAuthorizationStatus());

    public static bool ShouldShowTrackingAuthorizationDialog() => false;
}
