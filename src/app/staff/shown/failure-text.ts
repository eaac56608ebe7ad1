/** What the service, or else the client, says of a failure; nothing where neither says anything. */
export function failureText(failure: unknown): string | undefined {
  if (typeof failure === 'string') return failure || undefined;
  const { error, message } = (failure ?? {}) as { error?: { message?: unknown } | null; message?: unknown };
  return [error?.message, message].find((text): text is string => typeof text === 'string' && text !== '');
}
