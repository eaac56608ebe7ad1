import { Service, signal } from '@angular/core';

/** Repairs go on when the panel that began them is closed; whoever opens it again finds them under way. */
@Service()
export class PurchaseRepairsService {
  private readonly underWay = signal<readonly number[]>([]);

  isUnderWay(purchaseId: number): boolean {
    return this.underWay().includes(purchaseId);
  }

  async run<T>(purchaseId: number, work: () => Promise<T>): Promise<T> {
    this.underWay.update((ids) => [...ids, purchaseId]);
    try {
      return await work();
    } finally {
      this.underWay.update((ids) => ids.filter((id) => id !== purchaseId));
    }
  }
}
