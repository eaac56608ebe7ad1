/*
 * Answers a heartbeat with the caller's id and the `did` it sent, and a logout with success.
 */
import { type Call, type Calls } from '#local/http/calls';

export const heartbeat: Calls = {
  'POST auth/hb': ({ me, body }: Call<{ did: string }>) => ({ hb: 30, uid: me.id, did: body.did, a: 1 }),
  'POST auth/logout': () => ({ ok: true }),
};
