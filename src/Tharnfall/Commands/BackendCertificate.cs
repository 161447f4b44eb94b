using System.Globalization;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Backend.Clients;
using Tharn.Common.Logger;

namespace Tharnfall.Commands;

/// <summary>By which clients know that they have reached the right backend: from an authority, or the backend's own.</summary>
/// <param name="file">Null where there is none from an authority.</param>
/// <param name="names">By which clients know this machine.</param>
internal sealed class BackendCertificate(string? file, string[] names)
{
    /// <summary>How certificates write "müller.example.org".</summary>
    private static readonly IdnMapping Ascii = new();

    private readonly X509Certificate2Collection? _given = file is null ? null : Read(file);

    /// <summary>Public authorities sign with certificates that clients don't know: those lie in the file too.</summary>
    public X509Certificate2Collection Intermediates => _given ?? [];

    /// <summary>The name of a machine for which a certificate with this one is good: "*.example.org" stands for all of a domain.</summary>
    public static string GetHost(string name) => name.StartsWith("*.", StringComparison.Ordinal) ? $"any{name[1..]}" : name;

    /// <summary>At the first start it makes the backend's own. One from an earlier start may lack a name.</summary>
    public X509Certificate2 Find()
    {
        var certificate = _given?.First(IsOwn) ?? LoadOwn();
        var missing = string.Join(" and ", names.Where(name => !certificate.MatchesHostname(Ascii.GetAscii(GetHost(name)))));
        if (missing.Length > 0)
        {
            Log.Warning($"No client can sign in by {missing}, for which the certificate was not made. " + (_given is null
                ? "Remove server.pfx, start the backend again, and give clients the new authority.pem"
                : "Ask the authority for another one"));
        }

        return certificate;
    }

    private static X509Certificate2Collection Read(string file)
    {
        try
        {
            var all = X509CertificateLoader.LoadPkcs12CollectionFromFile(file, null);
            return all.Any(IsOwn) ? all : throw new CryptographicException("It has no private key.");
        }
        catch (Exception error) when (error is CryptographicException or IOException or UnauthorizedAccessException)
        {
            throw new UsageException(
                $"The certificate {file} can't be used: "
                + Explain(error, "It has to be a .pfx without a password, such as \"openssl pkcs12 -export\" makes."));
        }
    }

    private static bool IsOwn(X509Certificate2 certificate) => certificate.HasPrivateKey;

    /// <summary>A file that somebody else has copied there, such as root, is sound: to remove it would lock out all clients.</summary>
    private static string Explain(Exception error, string advice)
    {
        var cause = error.InnerException ?? error;
        return $"{cause.Message} {(cause is UnauthorizedAccessException ? "It has to belong to the user who runs the backend." : advice)}";
    }

    private X509Certificate2 LoadOwn()
    {
        try
        {
            return Certificates.LoadOrCreate(BackendCommand.Folder, names);
        }
        catch (CryptographicException error)
        {
            throw new IOException(
                $"The certificate {Certificates.FileIn(BackendCommand.Folder)} can't be used: "
                + Explain(error, "Bring its copy back; or remove it, and give clients the new authority.pem."));
        }
    }
}
