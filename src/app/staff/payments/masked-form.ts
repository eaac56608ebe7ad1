const secrets: readonly string[] = ['password', 'confirm_password'];
const mask = '••••••••';

type Json = Record<string, unknown>;
const isRecord = (value: unknown): value is Json => typeof value === 'object' && value !== null;

/** A copy in which no password can be read. */
export function masked<T>(value: T): T {
  if (!isRecord(value)) return value;
  const entries = Object.entries(value).map(([key, inner]) => [
    key,
    secrets.includes(key) && typeof inner === 'string' && inner ? mask : masked(inner),
  ]);
  return (Array.isArray(value) ? entries.map(([, inner]) => inner) : Object.fromEntries(entries)) as T;
}

/** The edited copy, with the stored password wherever its mask still stands. */
export function unmasked<T>(edited: T, stored: unknown): T {
  if (!isRecord(edited)) return edited;
  const original = isRecord(stored) ? stored : {};
  const entries = Object.entries(edited).map(([key, inner]) => [
    key,
    secrets.includes(key) && inner === mask ? original[key] : unmasked(inner, original[key]),
  ]);
  return (Array.isArray(edited) ? entries.map(([, inner]) => inner) : Object.fromEntries(entries)) as T;
}
