import { serverText } from '#app/core/net/clients/server-text';

/** What the service, or else the client, says of a failure; nothing where neither says anything. */
export function failureText(failure: unknown): string | undefined {
  if (typeof failure === 'string') return failure || undefined;
  const { message } = (failure ?? {}) as { message?: unknown };
  return serverText(failure) || (typeof message === 'string' && message) || undefined;
}
