-- Players by the accounts that they have elsewhere: whoever loses his installation is known again.
CREATE TABLE platform_accounts (
  account_id TEXT NOT NULL PRIMARY KEY,
  player_id TEXT NOT NULL,
  created_at INTEGER NOT NULL
) STRICT, WITHOUT ROWID;

CREATE INDEX platform_accounts_by_player ON platform_accounts (player_id);
