/** Makes requests that overlap all end together with the answer to the latest, so that no older answer is shown. */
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
