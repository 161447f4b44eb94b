-- Matches that were found and have not begun: whoever is in one hears of it, even after the finder has died.
CREATE TABLE found_games (
  game_id TEXT NOT NULL PRIMARY KEY,
  found_at INTEGER NOT NULL,
  host TEXT NOT NULL,
  state INTEGER NOT NULL,
  game BLOB NOT NULL
) STRICT, WITHOUT ROWID;

-- The match that a player belongs to. Only its host may report a result, and only for those who stand here.
CREATE TABLE game_members (
  player_id TEXT NOT NULL,
  game_id TEXT NOT NULL,
  PRIMARY KEY (player_id, game_id)
) STRICT, WITHOUT ROWID;

CREATE INDEX game_members_by_game ON game_members (game_id);
CREATE INDEX found_games_by_time ON found_games (found_at);
