/*
 * Tests the local service over real HTTP, from sign-in and sessions to access rights and faults.
 * One service runs for the whole suite and goes back to a new demo world before each test.
 * Requests pass through one helper, on which the helpers for pupil sign-in and legacy calls are
 * built; a test usually signs in first and hands the token it gets to later calls.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { type Service, startService } from '#local/service';

const school = 101;

describe('local service', () => {
  let service: Service;
  // Quiet, because the test of unknown calls would otherwise print a warning. Without a port the
  // service takes a free one.
  beforeAll(async () => (service = await startService({ quiet: true })));
  // A reset also drops faults that are still waiting, so none can hit the next test.
  beforeEach(() => service.reset());
  afterAll(() => service.close());

  // Sends a GET without a body and a POST with one, so a POST that has nothing to say passes {}.
  // The answer must be JSON, for it is parsed whatever the status.
  const send = async (path: string, body?: unknown, token?: string) => {
    const reply = await fetch(`${service.url}/${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      headers: { 'dv-client-id': btoa('1-2'), ...(token && { authorization: `Bearer ${token}` }) },
      ...(body !== undefined && { body: JSON.stringify(body) }),
    });
    return { status: reply.status, body: await reply.json() };
  };
  // The name is sent with capitals although the account is mila.tarn, so these sign-ins also show
  // that case does not matter. The kind is part of the address: pin or pw.
  const pupil = (password: string, kind = 'pin') =>
    send(`user/auth3/un/${kind}/school/${school}?includeSummary=true`, { username: 'Mila.Tarn', password });
  // Splits a name such as Org/curfewSettings into the namespace and function of the address; the
  // payload travels under b.
  const legacy = (name: string, payload: unknown, token?: string) => {
    const [namespace, call] = name.split('/');
    return send(`legacy/apiV3/a/e/${namespace}/f/${call}`, { v: '1', d: 'webApp', b: payload }, token);
  };

  it('has the same people on every day of the week', async () => {
    // The service runs in this process, so it sees the faked date too. Timers stay real, as
    // requests over the network need them.
    vi.useFakeTimers({ toFake: ['Date'] });
    const names = new Set<unknown>();
    // A Saturday, a Sunday and a Wednesday.
    for (const day of ['2027-05-01', '2027-05-02', '2027-05-05']) {
      vi.setSystemTime(`${day}T12:00:00Z`);
      // The world has to be made after the date is set, or it would still be that of the day
      // before.
      service.reset();
      const { body } = await pupil('1234');
      names.add((body as { user: { qlvo: { vorlname: string } } }).user.qlvo.vorlname);
    }
    vi.useRealTimers();
    expect(names.size).toBe(1);
  });

  it('signs in with the right secret only, and locks after too many tries', async () => {
    // The eighth wrong try locks the account. The first is the PIN given as a password.
    expect((await pupil('1234')).body).toMatchObject({ user: { username: 'mila.tarn', role: 3 }, org: { id: school } });
    expect(await pupil('1234', 'pw')).toMatchObject({ status: 401, body: { error: 'emailOrPasswordStudent' } });
    // An unknown name gets the same answer as a wrong password, so the answer does not tell which
    // names exist. These tries do not count against the pupil.
    expect(await send(`user/auth3/un/pin/school/${school}`, { username: 'nobody', password: '1' })).toMatchObject({
      status: 401,
      body: { error: 'emailOrPasswordStudent' },
    });
    expect(await send('user/auth3/email', { email: 'nobody@larkhill.example', password: 'x' })).toMatchObject({
      status: 401,
      body: { error: 'emailOrPasswordTeacher' },
    });
    for (let i = 0; i < 4; i++) await pupil('0000');
    // This is the sixth wrong try, 1 + 4 + 1, which leaves 2 of the 8.
    expect((await pupil('0000')).body).toEqual({ error: 'failedAuthLimitApproaching', attemptsRemaining: 2 });
    await pupil('0000');
    await pupil('0000');
    // Uses the right PIN, so that only the lock can be the cause of the refusal.
    expect((await pupil('1234')).body).toMatchObject({ error: 'lockedStudentAccount' });
  });

  it('keeps pupils out during the curfew, and signs them out when it begins', async () => {
    const manager = (await send('user/auth3/email', { email: 'manager@larkhill.example', password: 'Manager1' })).body
      .jwt;
    // Gives the time of day in London as HH:mm, by cutting off the seconds.
    const clock = (ms: number) => new Date(ms).toLocaleTimeString('en-GB', { timeZone: 'Europe/London' }).slice(0, 5);
    // Asks the service for the time, because its clock can be moved apart from the real one.
    const now = (await send('user/time/milli')).body;
    // The times enclose the hours in which pupils may sign in. At noon they are 11:00 and 13:00,
    // so the sign-in below works, and two hours later, at 14:00, it is refused.
    const settings = { active: true, startTime: clock(now - 3_600_000), endTime: clock(now + 3_600_000) };
    await legacy('Org/curfewSettings', { orgId: school, service: 'qlvo', settings }, manager);
    const { jwt } = (await pupil('1234')).body;
    service.advance(2 * 3_600_000);
    // The session is only two hours old, so it is the curfew that ends it and not its age.
    expect((await send('user/auth3/token/refresh', undefined, jwt)).status).toBe(401);
    expect((await pupil('1234')).body).toMatchObject({
      error: 'outsideCurfew',
      errorData: { endTime: settings.endTime },
    });
  });

  it('ends a session when its time is over, and prolongs one that is in use', async () => {
    // A session lasts twelve hours, and every legacy answer in its second half renews it.
    const token = (await pupil('1234')).body.jwt;
    service.advance(7 * 3_600_000);
    // Seven hours is past the half of twelve, so this answer carries a new token. The old one
    // keeps its own end: at thirteen hours it is over, while the new one is six hours old.
    const renewed = (await legacy('Time/timezones', {}, token)).body.jwtToken;
    expect((await send('user/auth3/token/refresh', undefined, token)).status).toBe(200);
    service.advance(6 * 3_600_000);
    expect((await send('user/auth3/token/refresh', undefined, token)).status).toBe(401);
    // Legacy calls report the end of a session in their data, where the newer ones answer 401.
    expect((await legacy('Time/timezones', {}, token)).body).toEqual({ data: { expired: true } });
    expect((await send('user/auth3/token/refresh', undefined, renewed)).status).toBe(200);
  });

  it('starts again from the same school', async () => {
    const { jwt, user } = (await pupil('1234')).body;
    // Reads the shop anew at each call. It keeps using the first token even after the reset, which
    // works because sessions outlive the world.
    const shop = () => send('user/avatar/shop/info', undefined, jwt);
    const before = (await shop()).body;
    await send('user/avatar/shop/buy/prop/' + before.propIds[0], {}, jwt);
    expect((await shop()).body.ownedIds).toHaveLength(before.ownedIds.length + 1);
    service.reset();
    const again = (await pupil('1234')).body;
    expect((await shop()).body.ownedIds.map(({ id }: { id: number }) => id)).toEqual(
      before.ownedIds.map(({ id }: { id: number }) => id),
    );
    // The coins are compared as well, so the price of the prop must have come back too.
    expect([again.user.id, again.user.qlvo.totalCoins]).toEqual([user.id, user.qlvo.totalCoins]);
  });

  it('lets nobody see or change what is not theirs', async () => {
    const mila = (await pupil('1234')).body;
    const teacher = (await send('user/auth3/email', { email: 'reed@larkhill.example', password: 'Teacher1' })).body.jwt;
    const parent = (await send('user/auth3/email', { email: 'parent@osterley.example', password: 'Parent12' })).body
      .jwt;
    const classmate = mila.user.id + 1;
    // Each row holds a token, an address below user/ and the expected status: 401 stands for no
    // sign-in, 403 for a person who is known but not allowed.
    const cases: [string, string, number][] = [
      [mila.jwt, `school/${school}/pupil/${mila.user.id}`, 403],
      [mila.jwt, `userstats/daystat/history/${classmate}`, 403],
      [mila.jwt, `userstats/daystat/history/${mila.user.id}`, 200],
      [teacher, `userstats/daystat/history/${mila.user.id}`, 200],
      [teacher, `school/${school}/pupil/${mila.user.id}`, 200],
      [parent, `school/${school}/pupil/${mila.user.id}`, 403],
      [parent, `org/${school}/userNames`, 403],
      ['', `org/${school}/userNames`, 401],
    ];
    // The path stands on both sides so that a failure names the address.
    for (const [token, path, status] of cases)
      expect([path, (await send(`user/${path}`, undefined, token)).status]).toEqual([path, status]);
  });

  it('shows a pupil the own class only, without real names, sign-ins or a hidden classmate', async () => {
    const { jwt, user } = (await pupil('1234')).body;
    const bandId = user.bands[0].id;
    const figures = (await legacy('Band/studentBandStats', { bandId }, jwt)).body.data;
    const members = (await send(`user/band/${bandId}`, undefined, jwt)).body;
    expect(figures.nameFormat).toBe('vorl');
    // Both ways of reading the class, legacy and newer, have to hide the same things.
    for (const { users } of [figures, members]) {
      expect(users).toContainEqual(expect.objectContaining({ name: 'Pupil is Hidden', vorlname: 'Pupil is Hidden' }));
      // Searches the whole list as text, so a leak is found at any depth. The quotes round pin
      // keep longer words that contain it from matching.
      expect(JSON.stringify(users)).not.toMatch(/Wren|Otto|password|"pin"/);
    }
    expect((await send(`user/band/${bandId + 2}`, undefined, jwt)).status).toBe(403);
  });

  it('opens one gig a month to everybody, and none to a class from which none are collected', async () => {
    vi.useFakeTimers({ now: new Date('2027-05-20T12:00:00Z'), toFake: ['Date'] });
    service.reset();
    const signIn = async (kind: string, credentials: object) =>
      (await send(`user/auth3/${kind}`, credentials)).body as { jwt: string };
    const { jwt } = await signIn(`un/pin/school/${school}`, { username: 'new.pupil', password: '1234' });
    // The middle part of the token holds its claims as base64 JSON, and sub is the user's id.
    const userId = JSON.parse(atob(jwt.split('.')[1]!)).sub as number;
    const isOpen = async () =>
      ((await legacy('Gig/userGigSettings', { userId }, jwt)).body as { data: { enabled: boolean } }).data.enabled;
    expect(await isOpen()).toBe(true);
    const teacher = await signIn('email', { email: 'teacher@larkhill.example', password: 'Teacher1' });
    await legacy('Game/baselineSetBandEnabled', { bandId: 1001, enabled: false }, teacher.jwt);
    expect(await isOpen()).toBe(false);
    // A game set for a single pupil outranks the setting of the class, which is still off.
    await legacy('Game/forceGigGame', { userIds: [userId] }, teacher.jwt);
    expect(await isOpen()).toBe(true);
    vi.useRealTimers();
  });

  it('answers 404 for what it does not know, and fails on demand', async () => {
    expect((await send('user/no/such/call')).status).toBe(404);
    // Faults are used up one per call in the order given: the first call gets 503, the second
    // loses its connection, so fetch itself rejects, and the third is answered normally.
    service.fault({ path: 'user/time', how: 503 });
    service.fault({ path: 'user/time', how: 'drop' });
    expect((await send('user/time/milli')).status).toBe(503);
    await expect(send('user/time/milli')).rejects.toThrow();
    expect((await send('user/time/milli')).status).toBe(200);
  });
});
