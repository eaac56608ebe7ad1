import { afterAll, beforeAll, beforeEach, vi } from 'vitest';
import { type Service, startService } from '#local/service';

/** A service that begins anew for each test of a suite, and calls to it. */
export function shopUnderTest() {
  let service: Service;
  beforeAll(async () => (service = await startService({ quiet: true })));
  beforeEach(() => {
    service.reset();
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
  });
  afterAll(() => {
    vi.restoreAllMocks();
    return service.close();
  });

  return {
    /** Calls the service: by POST when there is a body, otherwise by GET. */
    send: async (path: string, body?: unknown, token?: string) => {
      const reply = await fetch(new URL(path, service.url), {
        headers: { ...(token && { authorization: `Bearer ${token}` }) },
        ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
      });
      return reply.json();
    },
    mailbox: async () => (await fetch(new URL('mailbox', service.url))).text(),
    advance: (ms: number) => service.advance(ms),
  };
}
