/*
 * Checks that the two stores of offline data use the right keys, lose no change when writes
 * overlap, and follow the signed-in user and organisation. Each test starts with emptied storage,
 * user 42 and organisation 7. Assigning a field doesn't wait for the write, so the tests either
 * poll the storage or read through FamilyStore, whose reads queue behind earlier writes to the
 * same key.
 */
import { TestBed } from '@angular/core/testing';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import type { OrgRecord, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from './family.store';
import { Play2Store } from './play2.store';
import { StorageService } from './storage.service';

describe('Play2Store and FamilyStore', () => {
  const storage = () => TestBed.inject(StorageService);
  let family: FamilyStore;

  const member = (id: number, email?: string): FamilyMember => ({ id, email, first_name: 'Ada', last_name: 'May' });
  const parent = member(1, 'a@b.de');
  const learners = [member(15), member(16)];

  beforeEach(async () => {
    // Must come before FamilyStore is injected: its constructor reads the stored family record,
    // and one left by an earlier test would become the device's organisation.
    await storage().clear();
    const store = TestBed.inject(AppStore);
    store.user = { id: 42 } as UserRecord;
    store.org = { id: 7 } as OrgRecord;
    family = TestBed.inject(FamilyStore);
  });

  it('keeps play data by user, and the game list for the whole device', async () => {
    const play = TestBed.inject(Play2Store);
    play.sessions = { active: [], completed: [] };
    play.config = { games: 8 };
    play.setUserActiveTables([2, 5], 15);
    // The three keys are 42.play2.sessions, play2.config and 15.play2.activeTables.
    await vi.waitFor(async () => expect(await storage().getKeys()).toHaveLength(3));
    expect(await storage().getItem('42.play2.sessions')).toEqual({ active: [], completed: [] });
    expect(await storage().getItem('play2.config')).toEqual({ games: 8 });
    expect(await play.getUserActiveTables(15)).toEqual([2, 5]);

    TestBed.inject(AppStore).user = null;
    expect(await play.sessions).toBeNull();
  });

  it('keeps how Soundcheck is played for one pupil only', () => {
    const [store, play] = [TestBed.inject(AppStore), TestBed.inject(Play2Store)];
    play.mtcModeSettings = { mtcMode: true, accessControl: true };
    // A new object with the same id keeps the setting, since only a changed id resets it.
    store.user = { id: 42, coins: 5 };
    expect(play.mtcModeSettings.mtcMode).toBe(true);
    store.user = { id: 43 };
    expect(play.mtcModeSettings.mtcMode).toBe(false);
  });

  it('loses no change when several are made at once', async () => {
    family.users = [parent, ...learners];
    // Replaces the members with an e-mail address and keeps the others behind them: [1, 2] before
    // [15, 16].
    family.parents = [parent, member(2, 'c@d.de')];
    // The id is a string here and a number in the list; both are compared as strings.
    void family.user('15', { ...member(15), pin: '0042' });
    void family.pendingUpdates(15, 'setTables', true);
    void family.pendingUpdates(15, 'practiceSettings', true);
    // Each call merges into what the one before has stored, so this one turns setTables back to
    // false and leaves practiceSettings true.
    void family.pendingUpdates(15, 'setTables', false);

    expect((await family.users)?.map((user) => user.id)).toEqual([1, 2, 15, 16]);
    expect((await family.children)?.[0]).toMatchObject({ id: 15, pin: '0042' });
    expect(await family.pendingUpdates(15, 'setTables')).toBe(false);
    expect(await storage().getItem('7.family.pendingUpdates.15')).toEqual({ setTables: false, practiceSettings: true });
  });

  it('keeps the time of the last gig game over settings that lack it', async () => {
    await family.userGigSettings(15, { last_played_at: 1700 });
    await family.userGigSettings(15, { force: true });
    expect(await storage().getItem('15.play2.userGigSettings')).toEqual({ last_played_at: 1700, force: true });
  });

  it('keeps what belongs to a tutor apart from the family whose device it is', async () => {
    const store = TestBed.inject(AppStore);
    family.org = { id: 7, type: 'f' };
    family.users = [parent, ...learners];
    Object.assign(store, { org: { id: 8, type: 't' }, isTutor: true });
    // The device already belongs to a family, so this assignment is ignored. The tutor's users
    // still go under 8.family.users, because the signed-in organisation comes first.
    family.org = { id: 8, type: 't' };
    family.users = [member(3, 'tutor@d.de')];
    expect([family.activeOrg?.id, (await family.users)?.length]).toEqual([8, 1]);
    Object.assign(store, { org: null, isTutor: false });
    expect([family.activeOrg?.id, (await family.users)?.length]).toEqual([7, 3]);
  });

  it('knows its organisation again after a restart, and stores nothing without one', async () => {
    TestBed.inject(AppStore).org = null;
    family.bands = [];
    expect([await family.users, await storage().getKeys()]).toEqual([null, []]);

    family.org = { id: 9 } as OrgRecord;
    // The assignment above sets the device's organisation at once, so this key is known before the
    // record itself is written.
    family.bands = [];
    await vi.waitFor(async () => expect(await storage().getKeys()).toContain('9.family.bands'));
    expect(await family.org).toEqual({ id: 9 });
  });
});
