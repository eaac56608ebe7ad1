/*
 * Shows the awards of one battle: two certificate buttons, the ceremony's own component and the
 * battle's figures. The record comes in through `info`, and a key made of its id and times drives
 * the `stats` resource. The loaded stats fill the figures and, through `hasScores`, enable the two
 * buttons, which stay disabled until a total other than zero has arrived. The ceremony gets the
 * same record and loads its winners by itself.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { panelKeyOf } from '#app/competitions/battle-rules';
import { CompetitionCertService } from '#app/competitions/certificates/competition-cert.service';
import { openCertificatesDialog } from '#app/competitions/certificates/competition-certificates-dialog.component';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { CompetitionAwardsPresentationComponent } from './competition-awards-presentation.component';

/** The tab of a finished battle: its certificates, its ceremony and its figures. */
@Component({
  selector: 'qlv-competition-awards',
  imports: [
    CompetitionAwardsPresentationComponent,
    DvButtonComponent,
    FigurePipe,
    Loaded,
    LoadExternallyPipe,
    TranslatePipe,
  ],
  template: `
    <div class="stack">
      <img alt="" width="720" height="520" [src]="'assets/images/competition-awards-1.png' | loadExternally" />
      <dv-button
        fullWidth
        [text]="'competition.downloadCertificates' | translate"
        [disabled]="!hasScores()"
        (onClick)="downloadCertificates()"
      />
      <dv-button
        fullWidth
        variant="icon"
        [text]="'competition.getBlankCertificate' | translate"
        [disabled]="!hasScores()"
        [loading]="downloadGenericCertificates.busy()"
        (onClick)="downloadGenericCertificates()"
      />
    </div>
    <div class="stack">
      <div class="paper stack">
        <img
          class="screen"
          alt=""
          width="720"
          height="405"
          [src]="'assets/images/competition-awards-2.png' | loadExternally"
        />
        <qlv-competition-awards-presentation [competition]="info()" />
      </div>
      <qlv-loaded [small]="true">
        <ng-template [of]="stats" let-stats>
          <dl>
            @for (figure of figures; track figure.key) {
              <div>
                <dt>{{ figure.label | translate }}</dt>
                <dd>{{ stats[figure.key] | figure: 0 }}</dd>
              </div>
            }
          </dl>
        </ng-template>
      </qlv-loaded>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(280px, 100%), 440px));
      justify-content: space-evenly;
      gap: var(--space-5);
      padding: var(--space-4);
    }
    @media (width >= 720px) {
      :host {
        grid-template-columns: repeat(2, minmax(0, 440px));
      }
    }
    .stack {
      gap: var(--space-3);
    }
    img {
      inline-size: 100%;
      block-size: auto;
    }
    .screen {
      border-radius: var(--radius-md);
    }
    dv-button[variant='icon'] ::ng-deep .label {
      text-decoration: underline;
    }
    dl {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--space-3);
      margin: 0;
      text-align: center;
    }
    dl > div {
      display: flex;
      flex-direction: column-reverse;
      justify-content: flex-end;
    }
    dt {
      color: var(--text-dim);
      font-size: var(--text-xs);
      text-transform: uppercase;
    }
    dd {
      margin: 0;
      font-size: var(--text-2xl);
      font-weight: 800;
      line-height: 1.2;
    }
  `,
})
export class CompetitionAwardsComponent {
  private readonly api = inject(CompetitionApi);
  private readonly dialog = inject(DialogService);
  private readonly certService = inject(CompetitionCertService);

  readonly info = input.required<Competition>();

  /**
   * `as const` keeps each key as a literal type, so the template can use it to index the stats
   * with type checking. The keys must differ, because the template tracks its rows by them.
   */
  protected readonly figures = [
    { key: 'userCount', label: 'competition.players' },
    { key: 'total', label: 'competition.correctAnswers' },
    { key: 'maxScore', label: 'competition.topScore' },
    { key: 'userAvg', label: 'competition.avgPlayerScore' },
  ] as const;
  /** The figures stay when a new record of the same battle comes. */
  private readonly battleKey = computed(() => panelKeyOf(this.info()));
  /**
   * A resource loads again only when its params change, and equal strings count as no change. A
   * record with just a new name gives the same key, so the figures stay; a record with another
   * `endTs` gives a new key and a new request.
   */
  protected readonly stats = resource({
    params: this.battleKey,
    // The loader reads the battle itself instead of taking its key apart. That adds no dependency,
    // since a resource runs its loader untracked, and the three fields read here are the ones that
    // make up the key.
    loader: () => {
      const { id, startTs, endTs } = this.info();
      return this.api.stats(id, startTs, endTs);
    },
  });
  /**
   * `hasValue()` has to come first, because reading the value of a failed resource throws.
   * `Number` matters if the total comes as text: "0" is truthy, but `Number("0")` is 0 and keeps
   * the buttons disabled. A missing total becomes NaN, which counts as no scores too.
   */
  protected readonly hasScores = computed(() => this.stats.hasValue() && !!Number(this.stats.value().total));

  /**
   * The battle is read inside the arrow function, so when the download runs and not when the field
   * is set up. A required input has no value yet at that point, and reading it would throw.
   */
  protected readonly downloadGenericCertificates = action(
    () => this.certService.downloadGenericCertificates(this.info()),
    {
      failureKey: 'ruzaCertificates.downloadError',
    },
  );

  protected downloadCertificates(): void {
    // `hasScores` can be the constant true because the button that leads here is disabled without
    // scores. Another caller would have to check that first.
    openCertificatesDialog(this.dialog, { competition: this.info(), hasScores: true });
  }
}
