import type { ContentfulStatusCode } from 'hono/utils/http-status';

/**
 * What goes wrong with the next matching calls: an answer with that status, no answer at all, a connection that
 * breaks before the call is carried out (`drop`) or after it (`lose`).
 */
export interface Fault {
  /** A part of the path, for example `user/auth3` or `Game/f/playData`. */
  readonly path: string;
  readonly how: ContentfulStatusCode | 'hang' | 'drop' | 'lose';
  /** How many calls the fault hits; one by default. */
  readonly times?: number;
  /** The body of an answer with a status. */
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

  /** The fault that hits this call, if there is one. It is then used up by one. */
  take(path: string): Fault | undefined {
    const entry = this.list.find(({ fault, left }) => left > 0 && path.includes(fault.path));
    if (!entry) return undefined;
    entry.left--;
    return entry.fault;
  }
}
