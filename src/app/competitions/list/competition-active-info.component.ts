/*
 * Switches between two states of a battle, closed and open for play, by asking `closedBy` with the
 * record and the shared clock. While closed, only the text and the button for more information
 * remain; once play counts again, the link to the games comes back without a reload. The button
 * hands the same record to a dialog with the rules.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { closedBy } from '#app/competitions/battle-rules';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { hubHome } from '#app/play/hub/hub-home';
import { BattleClock } from './battle-clock';
import { CompetitionActiveInfoDialogComponent } from './competition-active-info-dialog.component';

/** Says whether play counts for a running battle right now, and leads to the games. */
@Component({
  selector: 'qlv-competition-active-info',
  imports: [LoadExternallyPipe, MatButton, RouterLink, TranslateHtmlPipe, TranslatePipe],
  template: `
    <div class="auto-columns">
      <p [innerHTML]="(closed() ? 'competition.battleClosed2' : 'competition.playAnyGameMode2') | translateHtml"></p>
      @if (!closed()) {
        <a class="bg-accent-5" [routerLink]="games">
          {{ 'competition.pickGame' | translate }}
          @if (!store.settings.declutter) {
            <img alt="" [src]="'assets/images/ruza/tev.png' | loadExternally" />
          }
        </a>
      }
    </div>
    <button matButton="outlined" type="button" (click)="moreInfo()">{{ 'competition.moreInfo' | translate }}</button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      padding: var(--card-padding);
    }
    .auto-columns {
      align-items: stretch;
    }
    p,
    a {
      min-block-size: 130px;
      border-radius: var(--radius-lg);
      text-align: center;
    }
    p {
      display: grid;
      align-content: center;
      padding: var(--space-4);
      border: 1px solid var(--line);
      background: var(--surface-soft);
    }
    a,
    p ::ng-deep strong {
      font: 800 var(--text-2xl) / 1.2 var(--font-display);
    }
    a {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--space-4);
      padding-inline: var(--space-4);
      text-decoration: none;
      transition: scale var(--motion) var(--ease);
    }
    a:hover {
      scale: 1.02;
    }
    img {
      align-self: end;
      block-size: 120px;
    }
    button {
      justify-self: center;
    }
  `,
})
export class CompetitionActiveInfoComponent {
  /**
   * Stands before `games`, whose initialiser reads it: fields are set from top to bottom.
   */
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(DialogService);
  /**
   * `BattleClock` is not provided in root, so this works only below a component that provides it,
   * such as the list of competitions.
   */
  private readonly now = inject(BattleClock).now;

  readonly competition = input.required<Competition>();

  /**
   * Worked out once, at creation. If `hubHome` gave `/hub`, the link would lead to
   * `/hub/list/single`.
   */
  protected readonly games = `${hubHome(this.store)}/list/single`;
  /**
   * Worked out anew with each tick of the clock and each new record. The template only asks
   * whether the answer is truthy.
   */
  protected readonly closed = computed(() => closedBy(this.competition(), this.now()));

  protected moreInfo(): void {
    // The record is read at the press, so the dialog gets the one that is current then. The 400px
    // wide dialog may shrink to the width of a small screen.
    this.dialog.open(CompetitionActiveInfoDialogComponent, {
      data: this.competition(),
      width: '400px',
      maxWidth: '100vw',
    });
  }
}
