import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';

/** A message that the service's staff left for a pupil. */
export interface StudentMessage {
  key: string;
  title: string;
  /** Paths on the content service, put behind its base address as they are. */
  imageUrl: string;
  mobileImageUrl?: string;
  actionButtonText?: string;
  /** An address, or a route of the client. */
  actionButtonUrl?: string;
}

@Service()
export class MessageApi {
  private readonly nest = inject(NestService);

  getPendingMessages(): Promise<{ messages?: StudentMessage[] }> {
    return this.nest.get('messages/pending');
  }

  async dismissMessage(key: string): Promise<void> {
    await this.nest.post('set', `messages/${this.nest.sanitizeUrlSegment(key)}/dismiss`, {});
  }
}
