-- What players want of those who run the service, until these have dealt with it.
CREATE TABLE player_requests (
  player_id TEXT NOT NULL,
  request_id TEXT NOT NULL,
  created_at INTEGER NOT NULL,
  subject TEXT NOT NULL,
  words TEXT NOT NULL,
  PRIMARY KEY (player_id, request_id)
) STRICT, WITHOUT ROWID;
