/**
 * Gives the tests of a `describe` the browser's locks, which the test page lacks. `endPage` drops those that are held,
 * as browsers do when a page is closed.
 */
export function fakeLocks(): { endPage(): void } {
  let held = new Map<string, Promise<unknown>>();
  const request = async (name: string, { ifAvailable }: LockOptions, work: (lock: object | null) => unknown) => {
    const locks = held;
    if (ifAvailable && locks.has(name)) return work(null);
    while (locks.has(name)) await locks.get(name);
    locks.set(
      name,
      Promise.resolve(work({ name })).finally(() => locks.delete(name)),
    );
    return locks.get(name);
  };
  beforeEach(() => Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true }));
  afterEach(() => Reflect.deleteProperty(navigator, 'locks'));
  return { endPage: () => void (held = new Map()) };
}
