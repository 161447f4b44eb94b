-- Every catalog that was published, by what is in it. One that has made room for another is older, whoever brings it again.
CREATE TABLE published_catalogs (
  digest BLOB NOT NULL PRIMARY KEY,
  published_at INTEGER NOT NULL
) STRICT, WITHOUT ROWID;

-- Whoever looks for his match in a lobby reads the matches of that one. Empty for those that were found before.
ALTER TABLE found_games ADD COLUMN lobby TEXT NOT NULL DEFAULT '';
CREATE INDEX found_games_by_lobby ON found_games (lobby, found_at);

-- What nobody can ask for any more goes, the oldest first.
CREATE INDEX transactions_by_time ON transactions (created_at);
CREATE INDEX game_results_by_time ON game_results (stored_at);
