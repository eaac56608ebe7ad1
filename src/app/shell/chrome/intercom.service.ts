import { effect, inject, Service, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { PanelPosition } from '#app/kit/dv/panel/panel';
import { PanelService } from '#app/kit/dv/panel/panel.service';

type ChatOptions = Record<string, unknown>;

declare global {
  interface Window {
    /** Command function of the help chat, whose script comes with the deployment. */
    Intercom?: (command: 'boot' | 'shutdown' | 'update', options?: ChatOptions) => void;
  }
}

/** Pixels between the chat's button and the edge of the window, or the panel that stands there. */
const PADDING = 20;

/** Fetches the settings with which the chat starts for a user. */
@Service()
class IntercomApi {
  private readonly api = inject(QlvoApi);

  settings(userId: number): Promise<ChatOptions | null> {
    return firstValueFrom(this.api.post<ChatOptions | null>('read', { userId }, 'Intercom', 'settings'), {
      defaultValue: null,
    });
  }
}

/** The chat with the service's support team, for those who manage or buy. */
@Service()
export class IntercomService {
  private readonly api = inject(IntercomApi);
  private readonly appInfo = inject(AppInfoService);
  private readonly panel = inject(PanelService);
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);

  /** Pages on which visitors have the chat too. */
  readonly exemptedVisitorUrl: readonly string[] = ['/public/register/school/purchase'];
  readonly isBooted = signal(false);

  constructor() {
    effect(() => {
      const { open, position, isFullscreen, width } = this.panel.panelState();
      const isBeside = open && position === PanelPosition.Right && !isFullscreen;
      untracked(() => (isBeside ? this.shiftIntercomLeft(width) : this.resetIntercomPosition()));
    });
  }

  isAllowed(): boolean {
    const { store } = this;
    const manages = store.isManager && (store.isFamily || store.isTutor || store.showAdminInterface);
    return (
      (manages || this.exemptedVisitorUrl.includes(this.router.url)) &&
      !store.isMobileBuild &&
      !this.appInfo.embed &&
      !store.offline &&
      environment.production
    );
  }

  async boot(userId: number | null = null): Promise<void> {
    if (!this.isAllowed() || !window.Intercom) return;
    const options = userId
      ? await this.api.settings(userId)
      : { appId: environment.helpChatAppId, widget: { activator: '#IntercomDefaultWidget' } };
    // Before the answer came, the user may have signed out, and somebody else in.
    if (!options || !this.isAllowed() || (userId && !this.store.isStillHere(userId))) return;
    window.Intercom('boot', options);
    this.isBooted.set(true);
    // The chat draws its button a little later.
    setTimeout(() => {
      const launcher = document.querySelector<HTMLElement>('.intercom-lightweight-app-launcher');
      if (launcher) launcher.style.transition = 'right 0.3s ease, bottom 0.3s ease';
    }, 500);
  }

  shutdown(): void {
    if (this.store.isMobileBuild) return;
    window.Intercom?.('shutdown');
    this.isBooted.set(false);
  }

  /** @param width of the panel at the right edge, such as "400px" */
  shiftIntercomLeft(width: string): void {
    window.Intercom?.('update', { horizontal_padding: parseInt(width, 10) + PADDING });
  }

  resetIntercomPosition(): void {
    window.Intercom?.('update', { horizontal_padding: PADDING });
  }
}
