const secrets: readonly string[] = ['password', 'confirm_password'];
const mask = '••••••••';

type Json = Record<string, unknown>;
const isRecord = (value: unknown): value is Json => typeof value === 'object' && value !== null;

/** Copies a form with all passwords replaced by a mask. */
export function masked<T>(value: T): T {
  if (!isRecord(value)) return value;
  const entries = Object.entries(value).map(([key, inner]) => [
    key,
    secrets.includes(key) && typeof inner === 'string' && inner ? mask : masked(inner),
  ]);
  return (Array.isArray(value) ? entries.map(([, inner]) => inner) : Object.fromEntries(entries)) as T;
}

/** Copies an edited form. Where a password's mask was left as it is, the stored password comes back. */
export function unmasked<T>(edited: T, stored: unknown): T {
  if (!isRecord(edited)) return edited;
  const original = isRecord(stored) ? stored : {};
  const entries = Object.entries(edited).map(([key, inner]) => [
    key,
    secrets.includes(key) && inner === mask ? original[key] : unmasked(inner, original[key]),
  ]);
  return (Array.isArray(edited) ? entries.map(([, inner]) => inner) : Object.fromEntries(entries)) as T;
}
