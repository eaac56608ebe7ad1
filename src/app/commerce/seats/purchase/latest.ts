/** Requests that overlap end together, with what the latest of them brings: an older answer is never shown. */
export class Latest<T> {
  private request?: Promise<T>;

  async of(request: Promise<T>): Promise<T> {
    this.request = request;
    let latest = request;
    do {
      latest = this.request;
      await latest.catch(() => undefined);
    } while (latest !== this.request);
    return latest;
  }
}
