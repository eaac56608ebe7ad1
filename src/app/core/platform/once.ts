/** Works each key's value out once. A failure is forgotten, so that whoever needs the value next tries again. */
export function once<Value, Key = void>(make: (key: Key) => Promise<Value>): (key: Key) => Promise<Value> {
  const made = new Map<Key, Promise<Value>>();
  return (key) => {
    let value = made.get(key);
    if (!value) {
      value = make(key);
      made.set(key, value);
      value.catch(() => made.delete(key));
    }
    return value;
  };
}

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 60_000;

/**
 * Loads what a page needs for as long as it stands open. After a failure it tries again by itself, more and more seldom,
 * until the file is there or nobody needs it any more.
 * @param lack what the console says at each failure
 * @returns a promise that ends with the first attempt, and never fails
 */
export async function untilLoaded(
  lack: string,
  load: () => Promise<unknown>,
  isNeeded = () => true,
  pauseMs = FIRST_PAUSE_MS,
): Promise<void> {
  try {
    await load();
  } catch (failure) {
    console.warn(lack, failure);
    const longer = Math.min(2 * pauseMs, LONGEST_PAUSE_MS);
    setTimeout(() => isNeeded() && void untilLoaded(lack, load, isNeeded, longer), pauseMs);
  }
}
