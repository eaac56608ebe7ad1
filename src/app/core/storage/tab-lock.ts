/** Lets go of a lock; a second call does nothing. */
type Unlock = () => void;

/** The locks of this page, for browsers that have none of their own. */
const heldInPage = new Map<string, Promise<void>>();

/**
 * Takes a lock that all tabs of the client share. It ends with its page at the latest.
 * @param patienceMs how long to wait while somebody else has it
 * @returns null when it did not come free in that time
 */
export function lock(name: string, patienceMs = 0): Promise<Unlock | null> {
  return new Promise((answer) => {
    const giveUp = new AbortController();
    const timer = patienceMs ? setTimeout(() => (giveUp.abort(), answer(null)), patienceMs) : undefined;
    const hold = () => {
      clearTimeout(timer);
      return new Promise<void>((unlock) => (giveUp.signal.aborted ? unlock() : answer(unlock)));
    };
    const inPage = () => {
      const before = heldInPage.get(name);
      if (before && !patienceMs) return answer(null);
      const held = (before ? before.then(hold) : hold()).then(() => {
        if (heldInPage.get(name) === held) heldInPage.delete(name);
      });
      heldInPage.set(name, held);
    };
    if (!navigator.locks) return inPage();
    navigator.locks
      .request(name, patienceMs ? { signal: giveUp.signal } : { ifAvailable: true }, (got) =>
        got ? hold() : answer(null),
      )
      // Browsers that block storage refuse locks too.
      .catch(() => giveUp.signal.aborted || inPage());
  });
}
