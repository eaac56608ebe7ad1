import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '#app/core/session/auth.service';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { action } from '#app/kit/state/action';

/**
 * Says whose session waits on this device, when the service was not reached as the page was opened. Otherwise somebody
 * else might come into that session by a later reload.
 */
@Component({
  selector: 'qlv-waiting-session',
  imports: [DvAlertComponent, TranslatePipe],
  template: `
    <dv-alert
      variant="warning"
      width="min(640px, 92vw)"
      [label]="'waitingSession.title' | translate"
      [text]="'waitingSession.' + (name() ? 'message' : 'messageNameless') | translate: { name: name() }"
    >
      <div class="actions">
        <button type="button" class="dv-button" [disabled]="tryAgain.busy()" (click)="tryAgain()">
          {{ 'COMMON.tryAgain' | translate }}
        </button>
        <button type="button" class="dv-button" (click)="logout()">{{ 'COMMON.logout' | translate }}</button>
      </div>
    </dv-alert>
  `,
  styles: `
    .actions {
      display: flex;
      flex-wrap: wrap;
      gap: 12px;
      margin-block-start: 12px;
    }
  `,
})
export class WaitingSessionComponent {
  private readonly auth = inject(AuthService);

  protected readonly name = computed(() => this.auth.waitingSession()?.name);
  protected readonly tryAgain = action(() => this.auth.reAuthenticate());
  protected readonly logout = action(() => this.auth.forgetWaitingSession());
}
