import { type Call, type Handler, type Calls, open } from '#local/http/calls';

/** Answers a call by which the client logs something. The latest thousand entries are kept. */
const record = (name: string): Handler =>
  open(({ world, body, headers }: Call) => {
    world.log.push({ ts: world.seconds(), userId: headers['authorization'] ? 0 : null, name, body });
    if (world.log.length > 1000) world.log.shift();
    return { ok: true };
  });

export const legacyLog: Calls = {
  /** This machine has no help chat. */
  'Intercom/settings': () => null,
  'Language/listTest': open(() => ['en-GB']),

  'Log/record': record('record'),
  'Log/recordNoUser': record('recordNoUser'),
  'Log/recordMarketing': record('recordMarketing'),
  'Log/file': record('file'),
  'Log/link': record('link'),
  'Log/recordVersionUpdate': record('recordVersionUpdate'),
  'Log/recordTeacherActions': record('recordTeacherActions'),
  'Log/logError': record('logError'),
};
