/*
 * Answers the phone plugin's calls from Node's built-in SQLite, with a database in memory for each
 * name.
 */
import type { SqlitePlugin } from '#app/core/platform/phone/phone-plugins';

/** The phone's SQL plugin over a real database in memory. */
export function sqlitePlugin(): SqlitePlugin {
  const { DatabaseSync } = process.getBuiltinModule('node:sqlite');
  const databases = new Map<string, InstanceType<typeof DatabaseSync>>();
  return {
    async open({ database }) {
      // Opening a name again keeps its database and rows; a new one would start empty.
      if (!databases.has(database)) databases.set(database, new DatabaseSync(':memory:'));
    },
    async query({ database, statement, values }) {
      const opened = databases.get(database);
      // Fails for a name never opened, rather than creating it.
      if (!opened) throw new Error(`${database} is not open`);
      return { rows: opened.prepare(statement).all(...values) as Record<string, string>[] };
    },
  };
}
