/*
 * Gives league ids a type of their own, built on StringId.
 */
namespace Tharn.Meta;

public sealed class LeagueGroupId(string value) : StringId<LeagueGroupId>(value);
