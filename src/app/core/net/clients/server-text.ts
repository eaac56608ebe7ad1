/** The server's own words for a refusal, of the legacy API and of the others. */
export function serverText(failure: unknown): string | null {
  const { name, status, error } = (failure ?? {}) as { name?: string; status?: unknown; error?: { message?: unknown } };
  const text = name === 'ERROR' ? status : status ? error?.message : null;
  return typeof text === 'string' ? text : null;
}
