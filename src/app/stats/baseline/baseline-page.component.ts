/*
 * Loads the classes of the current organisation once and shares the list between two tabs, one for
 * scores and one for settings. The tabs appear only when qlv-loaded has a value to hand to its
 * template. In the mobile build the toolbar shows the title, and the heading stays in the page for
 * screen readers only.
 */
import { Component, inject, resource } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { BaselineScoresBandsComponent } from './baseline-scores-bands.component';
import { BaselineSettingsComponent } from './baseline-settings.component';

/**
 * The teachers' report of the gigs. One tab has each pupil's first and latest gig, the other says for which classes
 * gigs are collected.
 */
@Component({
  selector: 'qlv-baseline-page',
  imports: [
    BaselineScoresBandsComponent,
    BaselineSettingsComponent,
    Loaded,
    MatTabsModule,
    MobileToolbarComponent,
    TranslatePipe,
  ],
  template: `
    @if (store.isMobileBuild) {
      <qlv-mobile-toolbar>{{ 'PLAY.gigReport.baseline' | translate }}</qlv-mobile-toolbar>
    }
    <div class="work-page">
      <h1 [class.sr-only]="store.isMobileBuild">{{ 'PLAY.gigReport.baseline' | translate }}</h1>
      <qlv-loaded>
        <ng-template let-bands [of]="bands">
          <mat-tab-group animationDuration="0ms" [mat-stretch-tabs]="store.isMobileBuild">
            <mat-tab [label]="'PLAY.gigReport.scores' | translate"
              ><qlv-baseline-scores-bands [bands]="bands"
            /></mat-tab>
            <mat-tab [label]="'PLAY.gigReport.settings' | translate"><qlv-baseline-settings [bands]="bands" /></mat-tab>
          </mat-tab-group>
        </ng-template>
      </qlv-loaded>
    </div>
  `,
  styles: `
    h1 {
      margin: 0;
    }
    qlv-baseline-scores-bands,
    qlv-baseline-settings {
      padding: var(--space-4) 2px;
    }
  `,
})
export class BaselinePageComponent {
  protected readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);

  /**
   * Belongs to the page and not to a tab, so both tabs work from the same array and switching
   * between them needs no further request.
   */
  protected readonly bands = resource({
    // Without an organisation this is undefined, and the resource waits instead of calling the
    // API. It loads as soon as an id is there, and again when the id changes.
    params: () => this.store.org?.id,
    loader: ({ params }) => answerOf(this.gameApi.baselineBands(params)),
  });

  constructor() {
    // Set in the constructor, so the store has the value before this page's template is first
    // rendered.
    this.store.fullHeight = false;
  }
}
