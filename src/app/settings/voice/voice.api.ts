import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { Voice } from './voice';

@Service()
export class VoiceApi {
  private readonly nest = inject(NestService);

  /** The voices on offer, by the language of their clips. */
  getAvailable(): Promise<Partial<Record<string, Voice[]>>> {
    return this.nest.get('voices/available');
  }
}
