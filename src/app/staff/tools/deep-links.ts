/** A user's id in the address counts only when it is nothing but digits. */
export function wholeId(values: readonly string[]): number | null {
  const [text] = values;
  return values.length === 1 && /^\d+$/.test(text ?? '') ? Number(text) || null : null;
}

/** Of an organisation's id the leading digits count, whatever follows. */
export function leadingId(text: string | null): number | null {
  const id = Number.parseInt(text ?? '', 10);
  return id > 0 ? id : null;
}
