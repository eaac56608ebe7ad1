/**
 * What goes wrong with the next matching calls: an answer with that status, no answer at all, a connection that
 * breaks before the call is carried out (`drop`) or after it (`lose`).
 */
export interface Fault {
  /** part of the path, for example `user/auth3` or `Game/f/playData` */
  readonly path: string;
  readonly how: number | 'hang' | 'drop' | 'lose';
  /** how many calls it hits; one unless given */
  readonly times?: number;
  /** the body of an answer with a status */
  readonly body?: unknown;
}

export class Faults {
  private list: { fault: Fault; left: number }[] = [];

  add(fault: Fault): void {
    this.list.push({ fault, left: fault.times ?? 1 });
  }

  clear(): void {
    this.list = [];
  }

  /** The fault that this call meets; it counts as used. */
  take(path: string): Fault | undefined {
    const entry = this.list.find(({ fault, left }) => left > 0 && path.includes(fault.path));
    if (!entry) return undefined;
    entry.left--;
    return entry.fault;
  }
}
