-- Matches that were found and have not begun: whoever is in one hears of it, even after the finder has died.
CREATE TABLE found_games (
  game_id TEXT NOT NULL PRIMARY KEY,
  found_at INTEGER NOT NULL,
  host TEXT NOT NULL,
  state INTEGER NOT NULL,
  game BLOB NOT NULL
) STRICT, WITHOUT ROWID;

CREATE INDEX found_games_by_time ON found_games (found_at);
