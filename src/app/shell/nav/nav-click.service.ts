import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { NavClickRecorder } from '#app/core/net/endpoints/log/nav-click-recorder';
import { DeviceService } from '#app/core/state/device.service';

interface NavClickEvent {
  /** What was clicked: a menu entry, a class or fixed link beside the page, or a tab. */
  level: 'l2' | 'l3' | 'tab';
  /** Where on the screen the click happened. */
  surface: string;
  service: 'qlvo' | 'cogwick' | 'account';
  key: string;
  parentKey?: string;
  grandparentKey?: string;
}

const SESSION_KEY = 'dv_nav_session_id';

/** Gives the clicks of one browser tab a common id. */
@Service()
class NavClickSessionService {
  /** The id where the browser keeps nothing; it lasts as long as the page. */
  private unkept?: string;

  get id(): string {
    try {
      const kept = sessionStorage.getItem(SESSION_KEY);
      if (kept) return kept;
      const id = this.mint();
      if (id) sessionStorage.setItem(SESSION_KEY, id);
      return id;
    } catch {
      return (this.unkept ??= this.mint());
    }
  }

  private mint(): string {
    return globalThis.crypto?.randomUUID?.() ?? '';
  }
}

/** Records which ways through the teacher's pages are used. A failure disturbs nobody. */
@Service()
export class NavClickService {
  private readonly device = inject(DeviceService);
  private readonly recorder = inject(NavClickRecorder);
  private readonly session = inject(NavClickSessionService);

  log({ parentKey, grandparentKey, ...event }: NavClickEvent): void {
    if (!event.key) return;
    const sessionId = this.session.id;
    const click = {
      ...event,
      ...(parentKey && { parentKey }),
      ...(grandparentKey && { grandparentKey }),
      device: this.deviceClass(),
      ...(sessionId && { sessionId }),
    };
    this.recorder.record(click).catch((error) => {
      if (!environment.production) console.warn(`nav-click log failed: ${event.key}`, errorToText(error));
    });
  }

  private deviceClass(): 'mobile' | 'tablet' | 'desktop' {
    if (this.device.isMobileBuild || this.device.isPhoneView) return 'mobile';
    return this.device.isTabletView ? 'tablet' : 'desktop';
  }
}
