using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Backend.Clients;

/// <summary>
/// The certificates of a backend that has none from an authority. They are made at the first start: "authority.pem" is for the clients, who
/// trust whatever it signed, and the rest stays with the backend.
/// </summary>
public static class Certificates
{
    public const string AuthorityFile = "authority.pem";

    /// <summary>Clients go by their own clocks, and this machine's may be wrong today.</summary>
    private static readonly DateTimeOffset LongAgo = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private const string ServerFile = "server.pfx";

    /// <param name="hosts">The names and addresses by which clients know the backend, besides those of this machine.</param>
    public static X509Certificate2 LoadOrCreate(string folder, params IEnumerable<string> hosts)
    {
        var file = FileIn(folder);
        if (!File.Exists(file)) Create(folder, ["localhost", "127.0.0.1", "::1", Dns.GetHostName(), .. hosts]);

        return X509CertificateLoader.LoadPkcs12FromFile(file, null);
    }

    /// <summary>The backend's own certificate with its key.</summary>
    public static string FileIn(string folder) => Path.Combine(folder, ServerFile);

    /// <summary>What a client trusts that got the file, or plays on the backend's own machine.</summary>
    public static X509Certificate2Collection? FindAuthority(string folder)
    {
        var file = Path.Combine(folder, AuthorityFile);
        return File.Exists(file) ? [X509CertificateLoader.LoadCertificateFromFile(file)] : null;
    }

    private static void Create(string folder, IEnumerable<string> hosts)
    {
        Directory.CreateDirectory(folder);
        var (from, to) = (LongAgo, DateTimeOffset.UtcNow.AddYears(10));
        using var authorityKey = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var authorityRequest = new CertificateRequest("CN=Tharnfall private authority", authorityKey, HashAlgorithmName.SHA256);
        authorityRequest.CertificateExtensions.Add(new X509BasicConstraintsExtension(true, false, 0, true));
        using var authority = authorityRequest.CreateSelfSigned(from, to);

        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Tharnfall backend", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        foreach (var host in hosts.Distinct())
        {
            if (IPAddress.TryParse(host, out var address)) names.AddIpAddress(address);
            else names.AddDnsName(host);
        }

        request.CertificateExtensions.Add(names.Build());
        using var signed = request.Create(authority, from, to.AddDays(-1), RandomNumberGenerator.GetBytes(8));
        using var server = signed.CopyWithPrivateKey(key);

        // The authority's own key is forgotten: it signs nothing else. The server's file comes last: where it is, both are.
        WholeFile.Write(Path.Combine(folder, AuthorityFile), Encoding.UTF8.GetBytes(authority.ExportCertificatePem()));
        WholeFile.Write(FileIn(folder), server.Export(X509ContentType.Pkcs12), isPrivate: true);
    }
}
