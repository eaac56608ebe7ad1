/**
 * A task that all who ask for it while it is under way share. They only share it within one session: what has begun for
 * one user tells nothing about the next.
 */
export class SharedRun<T> {
  private current?: { session: unknown; result: Promise<T> };

  /** @param session what the run belongs to, such as the user's id. Only those who give the same share a run */
  join(session: unknown, begin: () => Promise<T>): Promise<T> {
    if (this.current && this.current.session === session) return this.current.result;
    const run = { session, result: begin() };
    this.current = run;
    const end = () => {
      if (this.current === run) this.current = undefined;
    };
    run.result.then(end, end);
    return run.result;
  }

  /** The run that is under way, whoever has asked for it. */
  get result(): Promise<T> | undefined {
    return this.current?.result;
  }
}
