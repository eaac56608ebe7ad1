import { Service, signal } from '@angular/core';

/**
 * Remembers which purchases are being repaired. A repair goes on after its panel is closed, and somebody who opens the
 * panel again must not begin another.
 */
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
