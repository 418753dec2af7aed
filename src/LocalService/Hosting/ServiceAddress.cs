using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;

namespace Duskhollow.LocalService;

/// <summary>Where the service can be reached, for the addresses that it hands out. Known once it listens.</summary>
public sealed class ServiceAddress(IServer server, ServiceOptions options)
{
    /// <summary>Scheme, host and port, such as "http://127.0.0.1:7001".</summary>
    public string Base => options.PublicAddress?.GetLeftPart(UriPartial.Authority) ?? Own;

    /// <summary>Where the service itself listens.</summary>
    public string Own => server.Features.Get<IServerAddressesFeature>()?.Addresses.FirstOrDefault()?.TrimEnd('/')
        ?? throw new InvalidOperationException("The service doesn't listen yet.");
}
