/** Bytes that a name may have; file systems take 255. */
const longestName = 200;

/** The ending of a file's name, with its dot. */
export const endingOf = (name: string): string => /\.[a-z0-9]{1,5}$/i.exec(name)?.[0] ?? '';

/** A name, without an ending, that every system can keep, and shows. */
export function safeName(name: string): string {
  const letters = [...name.normalize('NFC').trim()].slice(0, longestName);
  while (new TextEncoder().encode(letters.join('')).length > longestName) letters.pop();
  const safe = letters
    .join('')
    .replace(/[/\\:*?"<>|\p{Cc}\p{Bidi_Control}]|^\.+|[. ]+$/gu, '_')
    .replace(/^(con|prn|aux|nul|com\d|lpt\d)(?=$|\.)/i, '$1_');
  return safe || '_';
}

export function safeFileName(name: string): string {
  const ending = endingOf(name);
  return safeName(name.slice(0, name.length - ending.length)) + ending;
}
