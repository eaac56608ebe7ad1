const ITERATIONS = 210_000;
const SALT_BYTES = 16;

const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));
const fromBase64 = (text: string) => Uint8Array.from(atob(text), (character) => character.charCodeAt(0));

/** Makes a text that can test a password without containing it: method, rounds, salt and hash, joined by "$". */
export async function hashPassword(password: string): Promise<string> {
  const salt = crypto.getRandomValues(new Uint8Array(SALT_BYTES));
  return ['pbkdf2-sha256', ITERATIONS, toBase64(salt), toBase64(await derive(password, salt, ITERATIONS))].join('$');
}

/** Whether the password is right. Also false when the verifier is missing or damaged. */
export async function verifyPassword(password: string, verifier: string | null | undefined): Promise<boolean> {
  const [method, rounds, salt, hash] = typeof verifier === 'string' ? verifier.split('$') : [];
  if (method !== 'pbkdf2-sha256' || !Number(rounds) || !salt || !hash) return false;
  try {
    const wanted = fromBase64(hash);
    const found = await derive(password, fromBase64(salt), Number(rounds));
    return found.length === wanted.length && found.every((byte, index) => byte === wanted[index]);
  } catch {
    return false;
  }
}

async function derive(password: string, salt: Uint8Array<ArrayBuffer>, iterations: number): Promise<Uint8Array> {
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(password), 'PBKDF2', false, ['deriveBits']);
  return new Uint8Array(
    await crypto.subtle.deriveBits({ name: 'PBKDF2', hash: 'SHA-256', salt, iterations }, key, 256),
  );
}
