using System.Security.Cryptography;
using System.Text;

namespace Tharn.Meta;

/// <summary>
/// By it a match server knows whom a place is for before he first comes. The client tells it when it searches a match, the backend hands it
/// on with the line-up, and only the secret of the player's installation fits it.
/// </summary>
public static class SeatKey
{
    public static string Of(string deviceId) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(deviceId)));
}
