import { errorToText } from '#app/core/net/clients/error-to-text';
import { GAME_QUEUE_SUFFIX } from '#app/core/storage/clear-device';
import { STORAGE_TIMEOUT_MS, type StorageService } from '#app/core/storage/storage.service';
import { lock } from '#app/core/storage/tab-lock';
import { gameIdOf, gameSortKey, type PendingGame, type UnsavedGame } from './pending-game';

/** A game has come into the queue, or with `gone` has left it. */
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
  /** What the database held at the last look. */
  private list: PendingGame[] = [];
  private databaseNotes: Notes = new Map();
  /** This page's notes that local storage has refused. */
  private readonly ownNotes: Notes = new Map();
  private readonly inDatabase = new WeakSet<Note>();
  private lastSync = Promise.resolve();

  /** @param isDegraded the database is out of order: it may be back at the next start, without what stood in for it */
  constructor(
    private readonly userId: number,
    private readonly storage: StorageService,
    private readonly isDegraded: () => boolean,
  ) {
    this.key = `${userId}${GAME_QUEUE_SUFFIX}`;
  }

  /** Oldest first; what other tabs have done shows after a `sync`. */
  games(): PendingGame[] {
    return applied(this.list, this.notes());
  }

  /** @returns nothing when the game is on the device already, else when that has been tried */
  add(game: PendingGame): Promise<void> | undefined {
    return this.note(this.noteKey('new', gameIdOf(game)), { game });
  }

  remove(game: UnsavedGame): Promise<void> | undefined {
    // This works also when no storage takes a note.
    forgetLocal(this.noteKey('new', gameIdOf(game)));
    return this.note(this.noteKey('gone', gameIdOf(game)), { gone: gameIdOf(game) });
  }

  /** Reads what is stored now and tidies it, one tab at a time. Never fails. */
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

  /** @returns the text of the list */
  private async read(): Promise<string | null> {
    const handedOver = [...this.ownNotes].filter(([, note]) => this.inDatabase.has(note));
    try {
      // A note is forgotten only once it is in the list. So the notes come first: between them nothing is missed, even
      // while another tab is writing. As a rule the busy database holds none, and is asked for both at once.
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
      // Another tab may have sent what was here at the last look. It is left to the next one.
      this.list = [];
      this.databaseNotes = new Map();
      throw failure;
    }
  }

  private async write(text: string | null): Promise<void> {
    const notes = this.notes();
    const list = applied(this.list, notes);
    // To forget needs no room: it comes first, for the list may find none.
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

/** Undefined for a damaged text. */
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
