/*
 * Offers the actions that go with a tournament's details: downloading its poster and taking the
 * school out of it. Leaving runs in a fixed order. `unenroll` asks for confirmation, `leave`
 * revokes the invitation at the service, and the parent's `refresh` then brings the list of
 * tournaments up to date.
 */
import { Component, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import type { ViruListEntry } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AdminService } from '#app/core/platform/admin.service';
import { TotvCertificateService } from '#app/events/certificates/totv-certificate.service';
import { injectActor } from '#app/events/groups/actor';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';
import { ViruSetupByComponent } from './viru-setup-by.component';

/** When a tournament runs, who set it up, and its poster. */
@Component({
  selector: 'qlv-viru-competition-info',
  imports: [
    DatePipe,
    DvButtonComponent,
    LoadingComponent,
    MatButton,
    ReasonDirective,
    TranslatePipe,
    ViruSetupByComponent,
  ],
  templateUrl: './viru-competition-info.component.html',
  styles: `
    h3,
    p,
    dl,
    dd {
      margin: 0;
    }
    section {
      gap: var(--space-2);
      justify-items: start;
    }
    dl {
      column-gap: var(--space-6);
    }
    dd {
      font-weight: 700;
    }
  `,
  host: { class: 'stack' },
})
export class ViruCompetitionInfoComponent {
  private readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  private readonly certificates = inject(TotvCertificateService);
  private readonly confirmation = inject(ConfirmationService);

  readonly viru = input.required<ViruListEntry>();
  /** Shows the tournaments as they are once the school has left this one. */
  readonly refresh = input.required<() => Promise<void>>();

  protected readonly adminOverride = inject(AdminService).enabled;
  protected readonly downloadPoster = action(() => this.certificates.downloadPoster(this.viru()));
  protected readonly leave = action(async () => {
    // The call names the tournament's group, the school and the acting user. If it fails, the next
    // line isn't reached and the tournaments aren't refreshed.
    await this.api.groupRevokeInvitation(this.viru().group, this.actor.orgId, this.actor.userId);
    // The first pair of brackets reads the input signal, and the second runs the function it
    // holds.
    await this.refresh()();
  });

  /**
   * Asks before leaving. `leave` itself doesn't ask, so a control that should warn the user has to
   * call this method.
   */
  protected async unenroll(): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'viruCompetitionInfo.unenrollTitle' },
      message: { key: 'viruCompetitionInfo.unenrollMessage' },
      action: { key: 'viruCompetitionInfo.unenroll' },
    });
    if (sure) await this.leave();
  }
}
