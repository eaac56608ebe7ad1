import { errorToText } from '#app/core/net/clients/error-to-text';
import { GAME_QUEUE_SUFFIX } from '#app/core/storage/clear-device';
import { STORAGE_TIMEOUT_MS, type StorageService } from '#app/core/storage/storage.service';
import { lock } from '#app/core/storage/tab-lock';
import { gameIdOf, gameSortKey, type PendingGame, type UnsavedGame } from './pending-game';

/** A change of the queue: `game` has come into it, or the game with the id `gone` has left it. */
type Note = { game: PendingGame; gone?: undefined } | { game?: undefined; gone: string };
type Notes = Map<string, Note>;

/**
 * One user's unsaved games on the device, shared by all tabs.
 *
 * The queue is a list in the database. To change a list takes a lock, a read and a write, and a reload may cut that
 * short. So a change is first a note under a key of its own, written in one step: to local storage, which takes it at
 * once; if that refuses, to the database; if that does too, it stays in memory. `sync` works the notes into the list.
 */
export class StoredQueue {
  readonly key: string;
  /** The queue as the database held it when it was last read. */
  private list: PendingGame[] = [];
  private databaseNotes: Notes = new Map();
  /** Notes that local storage has refused, so that only this page has them. */
  private readonly ownNotes: Notes = new Map();
  private readonly inDatabase = new WeakSet<Note>();
  private lastSync = Promise.resolve();

  /**
   * @param isDegraded whether the database has failed. It may work again at the next start, and won't know what was
   * stored elsewhere meanwhile
   */
  constructor(
    private readonly userId: number,
    private readonly storage: StorageService,
    private readonly isDegraded: () => boolean,
  ) {
    this.key = `${userId}${GAME_QUEUE_SUFFIX}`;
  }

  /** The waiting games, the oldest first. Changes by other tabs show after a `sync`. */
  games(): PendingGame[] {
    return applied(this.list, this.notes());
  }

  /**
   * @returns a promise that ends when the database has been tried, or undefined if the game is on the device already
   */
  add(game: PendingGame): Promise<void> | undefined {
    return this.note(this.noteKey('new', gameIdOf(game)), { game });
  }

  remove(game: UnsavedGame): Promise<void> | undefined {
    // The game's own note is taken back first: this works even when no storage takes a new note.
    forgetLocal(this.noteKey('new', gameIdOf(game)));
    return this.note(this.noteKey('gone', gameIdOf(game)), { gone: gameIdOf(game) });
  }

  /** Reads the stored queue and works the notes into it, one tab at a time. It never fails. */
  sync(): Promise<void> {
    return (this.lastSync = this.lastSync.then(async () => {
      if (this.isDegraded()) return console.warn('[OfflineGames] storage degraded — skipping pending-game persistence');
      const unlock = await lock(this.key, STORAGE_TIMEOUT_MS);
      try {
        const text = await this.read();
        if (unlock) await this.write(text);
      } catch (failure) {
        warn(failure);
      } finally {
        unlock?.();
      }
    }));
  }

  private note(key: string, note: Note): Promise<void> | undefined {
    try {
      localStorage.setItem(key, JSON.stringify(note));
      this.ownNotes.delete(key);
      return undefined;
    } catch {
      this.ownNotes.set(key, note);
      if (this.isDegraded()) return undefined;
      return this.storage.storeJsonAtOnce(key, note).then(() => void this.inDatabase.add(note), warn);
    }
  }

  /** @returns the stored list as text */
  private async read(): Promise<string | null> {
    const handedOver = [...this.ownNotes].filter(([, note]) => this.inDatabase.has(note));
    try {
      // A note is only forgotten once it is in the list. So the notes are read first: then nothing is missed, even
      // while another tab is writing. The database mostly holds no notes, so its keys and its list are read together.
      let notes = this.notes(new Map());
      const [all, listed] = await Promise.all([this.storage.getKeys(), this.storage.getItem<string>(this.key)]);
      let text = listed;
      const keys = all.filter((key) => this.isNoteKey(key));
      const texts = keys.map(async (key) => [key, await this.storage.getItem<string>(key)] as const);
      this.databaseNotes = notesOf(await Promise.all(texts));
      if (keys.length) {
        notes = this.notes();
        text = await this.storage.getItem<string>(this.key);
      }
      this.list = applied(listOf(text) ?? [], notes);
      for (const [key, note] of handedOver) if (this.ownNotes.get(key) === note) this.ownNotes.delete(key);
      return text;
    } catch (failure) {
      // Another tab may have sent the games that were read last. They are left until the next reading.
      this.list = [];
      this.databaseNotes = new Map();
      throw failure;
    }
  }

  private async write(text: string | null): Promise<void> {
    const notes = this.notes();
    const list = applied(this.list, notes);
    // Removing needs no room in the storage, so it comes first: there may be no room for the list.
    for (const [, { gone }] of notes) if (gone !== undefined) await this.forget(this.noteKey('new', gone));
    if (text && !listOf(text)) await this.storage.setItem(`damaged_${this.key}`, text);
    if (!list.length && text) await this.storage.removeItem(this.key);
    if (list.length && JSON.stringify(list) !== text) await this.storage.storeJson(this.key, list);
    this.list = list;
    const now = new Map(this.notes());
    const done = notes.filter(([key, note]) => JSON.stringify(now.get(key)) === JSON.stringify(note));
    await Promise.all(done.map(([key]) => this.forget(key)));
  }

  private async forget(key: string): Promise<void> {
    forgetLocal(key);
    const wasOwn = this.ownNotes.delete(key);
    if (this.databaseNotes.delete(key) || wasOwn) await this.storage.removeItem(key);
  }

  private notes(inDatabase = this.databaseNotes): [string, Note][] {
    const keys = localKeys().filter((key) => this.isNoteKey(key));
    const local = notesOf(keys.map((key) => [key, localStorage.getItem(key)]));
    return [...new Map([...inDatabase, ...local, ...this.ownNotes])];
  }

  private noteKey(kind: 'new' | 'gone', gameId: string): string {
    return `${this.userId}_${kind}_${gameId}${GAME_QUEUE_SUFFIX}`;
  }

  private isNoteKey(key: string): boolean {
    return key !== this.key && key.startsWith(`${this.userId}_`) && key.endsWith(GAME_QUEUE_SUFFIX);
  }
}

function applied(list: readonly PendingGame[], notes: readonly [string, Note][]): PendingGame[] {
  const games = new Map(list.map((game) => [gameIdOf(game), game]));
  for (const [, { game }] of notes) {
    if (!game) continue;
    const dvAttempts = Math.max(game.dvAttempts, games.get(gameIdOf(game))?.dvAttempts ?? 0);
    games.set(gameIdOf(game), { ...game, dvAttempts });
  }
  for (const [, { gone }] of notes) if (gone !== undefined) games.delete(gone);
  return [...games.values()].sort((a, b) => gameSortKey(a).localeCompare(gameSortKey(b)));
}

/** Reads JSON; undefined for a damaged text. */
function parse(text: string | null): unknown {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return undefined;
  }
}

function listOf(text: string | null): PendingGame[] | null {
  const list = parse(text);
  return Array.isArray(list) ? list.filter(Boolean) : null;
}

function notesOf(texts: readonly (readonly [string, string | null])[]): Notes {
  return new Map(texts.map(([key, text]) => [key, parse(text) as Note] as const).filter(([, note]) => note));
}

function localKeys(): string[] {
  try {
    return Object.keys(localStorage);
  } catch {
    return [];
  }
}

function forgetLocal(key: string): void {
  if (localKeys().includes(key)) localStorage.removeItem(key);
}

function warn(failure: unknown): void {
  console.warn('[OfflineGames] failed to persist pending games:', errorToText(failure));
}
