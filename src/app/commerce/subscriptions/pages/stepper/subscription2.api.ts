import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';

export interface LocationRecord {
  id: number;
  name: string;
  /** Other names by which a search finds the place. */
  aliases?: string[];
  regions?: { name: string }[];
}

@Service()
export class Subscription2Api {
  private readonly nest = inject(NestService);

  countries(): Promise<LocationRecord[]> {
    return this.nest.get('location/list');
  }

  // No screen asks for what follows yet

  products(type: string, locationId: number): Promise<unknown> {
    return this.nest.get(`products/list/${type}/location/${locationId}`);
  }
}
