// Shapes that are about to land. Delete each one whose real type is there.
#pragma warning disable IDE0060
namespace Tharn.Meta;


