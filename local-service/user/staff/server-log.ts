/*
 * Gives staff the world's log as rows, with a level derived from each entry's name.
 */
import type { ServerLogEntry } from '#app/core/net/endpoints/staff/admin-records';
import { type Calls, staff } from '#local/http/calls';

const failures = ['logError', 'cheat'];

/**
 * Entries hold seconds. Cutting the ISO text at 19 characters drops milliseconds and zone, so 0
 * reads '1970-01-01 00:00:00', in UTC.
 */
export const serverLog: Calls = {
  /** What the clients reported, newest first. */
  'GET adm/log': staff(({ world }) => ({
    dailyRotateFile: world.log.toReversed().map(({ ts, userId, name, body }): ServerLogEntry => ({
      timestamp: new Date(ts * 1000).toISOString().slice(0, 19).replace('T', ' '),
      level: failures.includes(name) ? 'error' : 'info',
      message: name,
      userId,
      body,
    })),
  })),
};
