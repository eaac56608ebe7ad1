/*
 * Holds the choices for a certificate download in signals and passes them to the certificate
 * service when `submit` runs. The kind of winner leads: changing it recomputes the grouping, which
 * keeps the user's choice where the new kind still offers it. That check also depends on `top3`, a
 * record loaded for the school once the tournament is past. A trust skips the check and is held to
 * the whole tournament.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { TrustService } from '#app/core/domain/trust.service';
import type {
  CertificateColour,
  CertificateFileType,
  CertificateGrouping,
  CertificateNameType,
  LeaderboardLevel,
  ViruListEntry,
} from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { TotvCertificateService } from '#app/events/certificates/totv-certificate.service';
import { injectActor } from '#app/events/groups/actor';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { environment } from '#env';

/**
 * Whether one of the school's pupils, one of its classes or the school itself is among the best three of the whole
 * tournament.
 */
type Top3 = Partial<Record<LeaderboardLevel, boolean>>;

/** Downloads the certificates of the best three pupils, classes or schools once a tournament is over. */
@Component({
  selector: 'qlv-viru-certificates',
  imports: [DvButtonComponent, DvIconComponent, Loaded, MatRadioModule, TranslatePipe],
  templateUrl: './viru-certificates.component.html',
  styles: `
    mat-radio-group {
      display: grid;
      gap: var(--space-1);
    }
    h3 {
      margin: 0;
      font-size: var(--text-md);
    }
    .ruled {
      padding-block-start: var(--space-3);
      border-block-start: 1px solid var(--line);
    }
  `,
  host: { class: 'stack' },
})
export class ViruCertificatesComponent {
  private readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  private readonly certificates = inject(TotvCertificateService);
  private readonly notices = inject(NoticesService);

  readonly viru = input.required<ViruListEntry>();

  protected readonly genericCertificateUrl = environment.schoolTournaments.genericCertificate;
  protected readonly isTrust = this.actor.isTrust;
  /**
   * The trust service is asked only for a trust, since `||` stops at the first true operand. The
   * answer is taken once, at creation, and also decides the starting value of `nameType`.
   */
  protected readonly seesRealNames = !this.isTrust || inject(TrustService).hasAccessToAChildOrg();
  /**
   * Undefined parameters keep a resource idle, so nothing is requested until the status is `past`.
   * An answer without `top3` becomes an empty record, which counts as no place at any level.
   */
  protected readonly top3 = resource({
    params: computed(() => (this.viru().status === 'past' ? this.viru().id : undefined)),
    loader: async ({ params }) =>
      ((await this.api.certificateSettings(params, this.actor.orgId))['top3'] ?? {}) as Top3,
  });

  protected readonly leaderboardType = signal<LeaderboardLevel>('pupil');
  /**
   * Whether the best are taken from a class, the school or the whole tournament. If the new kind of winner doesn't have
   * the chosen one, it becomes the school.
   */
  protected readonly grouping = linkedSignal<LeaderboardLevel, CertificateGrouping>({
    source: this.leaderboardType,
    // `before` is undefined on the first run, hence the default of `school`. If `class` was chosen
    // for pupils and the type changes to `school`, `offered.class` is false and the grouping falls
    // back to `school`.
    computation: (type, before) => {
      if (this.isTrust) return 'competition';
      const chosen = before?.value ?? 'school';
      // `hasValue` comes first because reading the value of a failed resource throws. Until the
      // record has arrived, `competition` isn't offered.
      const placed = this.top3.hasValue() && this.top3.value()[type];
      const offered = { school: true, class: type === 'pupil', competition: placed };
      return offered[chosen] ? chosen : 'school';
    },
  });
  protected readonly colorType = signal<CertificateColour>('full');
  protected readonly nameType = signal<CertificateNameType>(this.seesRealNames ? 'real' : 'vorl');
  protected readonly fileType = signal<CertificateFileType>('single');

  protected readonly submit = action(
    async () => {
      // For schools the grouping sent is `competition`, whatever the signal holds.
      const isDownloaded = await this.certificates.downloadCertificates(this.viru(), {
        leaderboardType: this.leaderboardType(),
        grouping: this.leaderboardType() === 'school' ? 'competition' : this.grouping(),
        nameType: this.nameType(),
        colorType: this.colorType(),
        fileType: this.fileType(),
      });
      // A false result throws nothing, so the user has to be told here that there are no winners.
      if (isDownloaded) return;
      const message = { key: 'viruCertificates.noWinners' };
      void this.notices.alert({ title: { key: 'viruCertificates.title' }, message });
    },
    { failureKey: 'viruCertificates.notDownloaded' },
  );
}
