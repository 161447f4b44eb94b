-- Which order of an operator an id belongs to. What the order says may be a letter to a player, so only its hash is kept.
CREATE TABLE operator_orders (
  order_id TEXT NOT NULL PRIMARY KEY,
  content_hash BLOB NOT NULL,
  given_at INTEGER NOT NULL
) STRICT, WITHOUT ROWID;
