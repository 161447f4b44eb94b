using System.Text.Json;
using Nexarch.Gateways;

namespace Nexarch.Tests.Gateways;

internal sealed class TestJsonSerializer : IJsonSerializer
{
    public string Serialize<T>(T value) => JsonSerializer.Serialize<object?>(value);
}
