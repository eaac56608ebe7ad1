import { inject, Service } from '@angular/core';
import type { BandRecord } from '#app/core/domain/band-record';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { isFamilyOrg, isTutorOrg } from '#app/core/session/account/build-records';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { playKey, type GigSettings } from './play2.store';
import { StorageService } from './storage.service';

/** A change made offline that is still to be sent. */
type PendingUpdate = 'setTables' | 'practiceSettings';

type Id = number | string;
type Row = Record<string, unknown>;

const same = (first: Id, second: Id) => String(first) === String(second);

/**
 * What a parent's or tutor's device knows of the family without a connection: its users, classes and waiting changes.
 * Reading a field gives a promise; assigning it starts the write and does not wait for it. Reads see earlier writes.
 */
@Service()
export class FamilyStore {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  /**
   * The last operation on each key. The next one waits for it, so that a change that reads first doesn't undo another
   * one.
   */
  private readonly queues = new Map<string, Promise<unknown>>();

  /** The family or tutor that this device belongs to. */
  private deviceOrg: OrgRecord | null = null;

  constructor() {
    this.org.then(
      (org) => (this.deviceOrg ??= org),
      (reason) => console.warn('No family record on this device', reason),
    );
  }

  /** The family or tutor that is signed in. While nobody is, it is the one that this device belongs to. */
  get activeOrg(): OrgRecord | null {
    const { org, isFamily, isTutor } = this.store;
    return isFamily || isTutor ? org : this.deviceOrg;
  }

  get org(): Promise<OrgRecord | null> {
    return this.storage.getJson<OrgRecord>('familyOrg');
  }
  /** A family's device stays the family's when a tutor signs in on it: the children are still to choose who plays. */
  set org(org: OrgRecord) {
    if (isFamilyOrg(this.deviceOrg) && isTutorOrg(org)) return;
    this.deviceOrg = org;
    void this.inOrder('familyOrg', () => this.storage.storeJson('familyOrg', org));
  }

  get users(): Promise<FamilyMember[] | null> {
    return this.get('users');
  }
  set users(users: FamilyMember[]) {
    const key = this.key('users');
    // The screen mostly waits for the same list. It is drawn first, because copying a tutor's long list would hold it
    // up.
    const drawn = () => new Promise((resolve) => setTimeout(resolve, 100));
    if (key) void this.inOrder(key, () => drawn().then(() => this.storage.setItem(key, users)));
  }

  get bands(): Promise<BandRecord[] | null> {
    return this.get('bands');
  }
  set bands(bands: BandRecord[]) {
    void this.set('bands', bands);
  }

  /** The signed-in user's entry. */
  get me(): Promise<FamilyMember | null> {
    return this.user(this.store.user?.id ?? '');
  }
  set me(me: FamilyMember) {
    void this.changeUsers((users) => (users ? users.map((user) => (same(user.id, me.id) ? me : user)) : [me]));
  }

  /** Reads one user of the family. Given a record, it stores that in the user's place. */
  async user(id: Id, record?: FamilyMember): Promise<FamilyMember | null> {
    if (!record) return (await this.users)?.find((user) => same(user.id, id)) ?? null;
    await this.changeUsers((users) => users?.map((user) => (same(user.id, id) ? record : user)));
    return record;
  }

  /**
   * Notes in the list of members what the signed-in one looks like and has earned. The next sign-in without a connection
   * begins with it.
   */
  noteOwn(): void {
    const { user, userStats, isFamily, isTutor } = this.store;
    if (!user || !(isFamily || isTutor)) return;
    const { coins, total_coins, vorlSpeed } = userStats;
    const known = { image: user.image, vorlname: user.vorlname, coins, total_coins, average_time: vorlSpeed };
    const news = Object.fromEntries(Object.entries(known).filter(([, value]) => value != null));
    void this.changeUsers((users) =>
      users?.map((member) => (same(member.id, user.id) ? { ...member, ...news } : member)),
    );
  }

  setQuestionCache(learnerId: Id, value: Row): void {
    this.write(playKey(learnerId, 'questionCache'), value);
  }

  setPracticeSettings(learnerId: Id, value: Row): void {
    this.write(playKey(learnerId, 'practiceSettings'), value);
  }

  setGoalResults(learnerId: Id, value: Row): void {
    this.write(playKey(learnerId, 'goalResults'), value);
  }

  /**
   * Reads a learner's gig settings. Given a value, it stores that instead, and keeps the time of the last game on this
   * device.
   */
  userGigSettings(learnerId: Id, value?: GigSettings): Promise<GigSettings | null> {
    const key = playKey(learnerId, 'userGigSettings');
    return this.inOrder(key, async () => {
      const stored = await this.storage.getItem<GigSettings>(key);
      if (!value) return stored;
      const lastPlayed = value.last_played_at || stored?.last_played_at;
      const settings = lastPlayed ? { ...value, last_played_at: lastPlayed } : value;
      await this.storage.setItem(key, settings);
      return settings;
    });
  }

  /** Whether a learner's change is still to be sent. Given a value, it stores that instead. */
  async pendingUpdates(learnerId: Id, name: PendingUpdate, value?: boolean): Promise<boolean | null> {
    if (value === undefined) {
      return (await this.get<Partial<Record<PendingUpdate, boolean>>>('pendingUpdates', learnerId))?.[name] ?? null;
    }
    await this.change<Row>('pendingUpdates', (updates) => ({ ...updates, [name]: value }), learnerId);
    return value;
  }

  /** @param sub a learner's id, for values kept for each learner */
  async get<T>(name: string, sub?: Id): Promise<T | null> {
    const key = this.key(name, sub);
    return key ? this.inOrder(key, () => this.storage.getItem<T>(key)) : null;
  }

  async set(name: string, value: unknown, sub?: Id): Promise<void> {
    const key = this.key(name, sub);
    if (key) this.write(key, value);
  }

  private changeUsers(next: (users: FamilyMember[] | null) => FamilyMember[] | null | undefined): Promise<void> {
    return this.change('users', next);
  }

  /** @param next from the stored value to the new one; nothing is written when it gives none */
  private change<T>(name: string, next: (stored: T | null) => T | null | undefined, sub?: Id): Promise<void> {
    const key = this.key(name, sub);
    if (!key) return Promise.resolve();
    return this.inOrder(key, async () => {
      const value = next(await this.storage.getItem<T>(key));
      if (value) await this.storage.setItem(key, value);
    });
  }

  private key(name: string, sub?: Id): string | null {
    const orgId = (this.activeOrg ?? this.store.org)?.id;
    if (!orgId) return null;
    return `${orgId}.family.${name}${sub === undefined ? '' : `.${sub}`}`;
  }

  private write(key: string, value: unknown): void {
    void this.inOrder(key, () => this.storage.setItem(key, value));
  }

  /**
   * Carries out the operations on a key one after the other. A failure reaches whoever waits for the result, and the
   * log.
   */
  private inOrder<T>(key: string, operation: () => Promise<T>): Promise<T> {
    const result = (this.queues.get(key) ?? Promise.resolve()).then(operation);
    this.queues.set(
      key,
      result.catch((reason) => console.warn('Family data not kept on the device', reason)),
    );
    return result;
  }

  // No screen asks for what follows yet

  /** Only adults have an e-mail address. */
  get parents(): Promise<FamilyMember[] | null> {
    return this.users.then((users) => users?.filter((user) => user.email) ?? null);
  }
  set parents(parents: FamilyMember[]) {
    void this.changeUsers((users) => users && [...parents, ...users.filter((user) => !user.email)]);
  }

  get children(): Promise<FamilyMember[] | null> {
    return this.users.then((users) => users?.filter((user) => !user.email) ?? null);
  }
  set children(children: FamilyMember[]) {
    void this.changeUsers((users) => users && [...children, ...users.filter((user) => user.email)]);
  }
}
