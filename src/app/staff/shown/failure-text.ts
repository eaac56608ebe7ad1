import { serverText } from '#app/core/net/clients/server-text';

/** The message of a failure: the service's own or else the client's; undefined if neither has one. */
export function failureText(failure: unknown): string | undefined {
  if (typeof failure === 'string') return failure || undefined;
  const { message } = (failure ?? {}) as { message?: unknown };
  return serverText(failure) || (typeof message === 'string' && message) || undefined;
}
