import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';

/** A click on an entry of a menu. The keys are those of the entry and of the levels above it. */
interface NavClick {
  key: string;
  parentKey?: string;
  grandparentKey?: string;
  device: 'mobile' | 'tablet' | 'desktop';
  sessionId?: string;
}

@Service()
export class NavClickRecorder {
  private readonly nest = inject(NestService);

  record(click: NavClick): Promise<unknown> {
    return this.nest.post('once', 'nav-click', click, undefined, { silent: true });
  }
}
