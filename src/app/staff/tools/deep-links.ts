/** Reads the id of a user from the address. It counts only if it consists of nothing but digits. */
export function wholeId(values: readonly string[]): number | null {
  const [text] = values;
  return values.length === 1 && /^\d+$/.test(text ?? '') ? Number(text) || null : null;
}

/** Reads the id of an organisation from the address. Anything after its digits is ignored. */
export function leadingId(text: string | null): number | null {
  const id = Number.parseInt(text ?? '', 10);
  return id > 0 ? id : null;
}
