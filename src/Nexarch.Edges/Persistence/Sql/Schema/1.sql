-- Times are ticks in UTC. Blobs are encoded messages (see ../Schema).

CREATE TABLE players (
  player_id TEXT NOT NULL PRIMARY KEY,
  version INTEGER NOT NULL,
  name TEXT NOT NULL,
  last_active_at INTEGER NOT NULL,
  protected_at INTEGER
) STRICT, WITHOUT ROWID;

-- A player is this snapshot with the later transactions played on it.
CREATE TABLE player_snapshots (
  player_id TEXT NOT NULL PRIMARY KEY,
  version INTEGER NOT NULL,
  player BLOB NOT NULL
) STRICT;

CREATE TABLE transactions (
  player_id TEXT NOT NULL,
  transaction_id TEXT NOT NULL,
  version_before INTEGER NOT NULL,
  version_after INTEGER NOT NULL,
  created_at INTEGER NOT NULL,
  source INTEGER NOT NULL,
  description TEXT NOT NULL,
  events BLOB NOT NULL,
  attributes BLOB NOT NULL
) STRICT;

CREATE UNIQUE INDEX transactions_by_id ON transactions (player_id, transaction_id);
CREATE INDEX transactions_by_version ON transactions (player_id, version_after);

CREATE TABLE purchases (
  purchase_id TEXT NOT NULL PRIMARY KEY,
  player_id TEXT NOT NULL,
  platform TEXT NOT NULL,
  product_id TEXT NOT NULL,
  order_id TEXT,
  purchased_at INTEGER,
  stored_at INTEGER NOT NULL,
  transaction_id TEXT NOT NULL,
  refund_transaction_id TEXT,
  refunded_at INTEGER
) STRICT;

CREATE INDEX purchases_by_player ON purchases (player_id, stored_at);
CREATE INDEX purchases_by_order ON purchases (order_id) WHERE order_id IS NOT NULL;

CREATE TABLE game_results (
  player_id TEXT NOT NULL,
  game_id TEXT NOT NULL,
  stored_at INTEGER NOT NULL,
  player BLOB NOT NULL,
  scoreline BLOB NOT NULL,
  participants BLOB NOT NULL
) STRICT;

CREATE UNIQUE INDEX game_results_by_id ON game_results (player_id, game_id);

CREATE TABLE matched_games (
  player_id TEXT NOT NULL PRIMARY KEY,
  games INTEGER NOT NULL
) STRICT, WITHOUT ROWID;

CREATE TABLE background_tasks (
  player_id TEXT NOT NULL,
  task_id TEXT NOT NULL,
  execute_at INTEGER NOT NULL,
  PRIMARY KEY (player_id, task_id)
) STRICT, WITHOUT ROWID;

CREATE INDEX background_tasks_by_time ON background_tasks (execute_at);

-- Tokens are passwords: only their hashes are kept.
CREATE TABLE install_tokens (
  token_hash BLOB NOT NULL PRIMARY KEY,
  player_id TEXT NOT NULL,
  created_at INTEGER NOT NULL
) STRICT, WITHOUT ROWID;

CREATE TABLE catalog_parts (
  part_id TEXT NOT NULL PRIMARY KEY,
  version INTEGER NOT NULL,
  deleted INTEGER NOT NULL,
  data BLOB NOT NULL
) STRICT;

CREATE UNIQUE INDEX catalog_parts_by_version ON catalog_parts (version);

CREATE TABLE squads (
  squad_id TEXT NOT NULL PRIMARY KEY,
  version INTEGER NOT NULL,
  changed_at INTEGER NOT NULL,
  squad BLOB NOT NULL
) STRICT;

CREATE TABLE squad_events (
  squad_id TEXT NOT NULL,
  version INTEGER NOT NULL,
  events BLOB NOT NULL,
  PRIMARY KEY (squad_id, version)
) STRICT, WITHOUT ROWID;
