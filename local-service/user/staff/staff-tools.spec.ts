/*
 * Tests the staff's calls over HTTP against one service that runs for the whole suite. Before each
 * test the world is reset and a staff member signs in again, so no test builds on another's
 * changes. The helper send carries that member's token unless a test passes a different one.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { type Service, startService } from '#local/service';

/** The id of no battle. */
const unknown = 7;

describe('the staff’s tools at the local service', () => {
  let service: Service;
  // Read by send at the moment of each call, so the default token is the one from the latest
  // sign-in.
  let staff: string;
  beforeAll(async () => (service = await startService({ quiet: true })), 120_000);
  afterAll(() => service.close());

  // A refusal does not throw, so tests can check its status. The reply must be JSON in each case,
  // or parsing it rejects.
  const send = async (method: string, path: string, body?: unknown, token = staff) => {
    const reply = await fetch(`${service.url}/user/${path}`, {
      method,
      headers: { authorization: `Bearer ${token}` },
      ...(body !== undefined && { body: JSON.stringify(body) }),
    });
    return { status: reply.status, body: await reply.json() };
  };
  // The empty token keeps send from falling back to the staff token, which is not set before the
  // first sign-in.
  const signIn = async (email: string, password: string): Promise<string> =>
    (await send('POST', 'auth3/email', { email, password }, '')).body.jwt;

  beforeEach(async () => {
    service.reset();
    staff = await signIn('staff@quilvo.example', 'Staff123');
  });

  it('refuses a school’s manager', async () => {
    const manager = await signIn('manager@larkhill.example', 'Manager1');
    for (const path of ['game/admin/antiCheat/recent', 'avatar/admin/stats', 'adm/orphan-audit/tables']) {
      // The path stands on both sides so that a failed comparison shows which call was let
      // through.
      expect([path, (await send('GET', path, undefined, manager)).status]).toEqual([path, 403]);
    }
    const rename = 'recurringCompetitions/101/bulkUpdateNames';
    expect((await send('POST', rename, { ids: [], name: 'Otter Days' }, manager)).status).toBe(403);
  });

  it('renames a school’s battles, and moves those back that the clocks have moved', async () => {
    const search = `recurringCompetitions/102/search?status=${CompetitionStatus.Upcoming}`;
    const [battle] = (await send('GET', search)).body.data;
    const ids = [battle.recurringParentId, unknown];
    const fix = async () => (await send('POST', 'competitions/admin/fixDstExceptionEntities', { ids })).body;
    expect(await fix()).toMatchObject({ fixed: 2, errors: 1 });
    // A second run finds nothing left to move, while the unknown id is counted as an error again.
    expect(await fix()).toMatchObject({ fixed: 0, errors: 1 });

    const rename = (id: number) =>
      send('POST', 'recurringCompetitions/1/bulkUpdateNames', { ids: [battle.id, id], name: 'Otter Days' });
    // One unknown id refuses the rename although the other is valid. The next call names the same
    // battle twice, which is accepted.
    expect((await rename(unknown)).status).toBe(404);
    expect((await rename(battle.id)).status).toBe(200);
    expect((await send('GET', search)).body.data[0].name).toBe('Otter Days');
  });

  it('keeps what a school tries early, and why it stopped', async () => {
    const path = 'features/org/101/beta';
    await send('POST', `${path}/calm-heatmap`, {});
    expect((await send('GET', path)).body).toContainEqual(
      expect.objectContaining({ featureKey: 'calm-heatmap', active: true }),
    );
    await send('DELETE', `${path}/calm-heatmap`, { feedback: 'Too calm' });
    const history = (await send('GET', `${path}/history`)).body;
    // Stopping adds an entry ahead of the one for the start. Matching an array also checks its
    // length, so there must be exactly two.
    expect(history).toMatchObject([{ active: false, feedback: 'Too calm' }, { active: true }]);
    expect((await send('POST', `${path}/no-such-feature`, {})).status).toBe(404);
  });
});
