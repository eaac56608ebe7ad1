/*
 * Chooses a heading, a text and a link from the event's status, its acceptance and whether the
 * viewer is a teacher. `panelOf` makes that choice, and `link` then drops a link whose tab the
 * viewer doesn't have. A press on the link only emits the tab, and the host has to switch to it.
 * For a past event, teachers also get a button that opens the certificates dialog.
 */
import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import { openCertificatesDialog } from '#app/tournaments/certificates/open-certificates-dialog';
import { tabsOf, type TournamentTab } from '#app/tournaments/data/tournament-tabs';

/** What the pane says. The texts are keys. */
interface Panel {
  heading: string;
  /**
   * Translated with `atHome`, which is true for a family or a tutor, so that one key can serve
   * both wordings.
   */
  text: string;
  link?: { label: string; tab: TournamentTab };
}

/**
 * The order of the checks matters. An event in play has a panel even when the school is not
 * entered, so `present` comes before `accepted`. After that, a missing acceptance gives null, and
 * the pane stays empty for a past or coming event.
 */
function panelOf({ status, accepted }: ViruEvent, isTeacher: boolean): Panel | null {
  if (status === 'present') {
    const text = isTeacher ? 'viruHome.liveForTeachers' : 'viruHome.howToScore';
    return { heading: 'viruHome.live', text, link: { label: 'viruHome.leaderboards', tab: 'leaderboards' } };
  }
  if (!accepted) return null;
  if (status === 'past') {
    // `as const` keeps the tab a literal. Otherwise its type would widen to string and not fit
    // `TournamentTab`.
    const link = { label: 'viruHome.viewLeaderboards', tab: 'leaderboards' } as const;
    return { heading: 'viruHome.closedHeading', text: 'viruHome.congratulations', link };
  }
  return isTeacher
    ? { heading: 'viruHome.enrolled', text: 'viruHome.getReady', link: { label: 'viruHome.setup', tab: 'enrolment' } }
    : { heading: 'viruHome.startingSoon', text: 'viruHome.howToScore' };
}

/** Says whether the event is coming, in play or over, and what there is to do now. */
@Component({
  selector: 'qlv-viru2-home-info-pane',
  imports: [LoadingComponent, MatButton, TranslatePipe],
  template: `
    @if (panel(); as panel) {
      <div class="stack">
        <h2>{{ panel.heading | translate }}</h2>
        <p>{{ panel.text | translate: { atHome: store.isFamily || store.isTutor } }}</p>
        <div class="cluster">
          @if (isTeacher() && viru().status === 'past') {
            <button
              matButton="outlined"
              type="button"
              disabledInteractive
              [disabled]="downloadCertificates.busy()"
              (click)="downloadCertificates()"
            >
              {{ 'viruCertificates.title' | translate }}
            </button>
            @if (downloadCertificates.busy()) {
              <qlv-loading [mini]="true" />
            }
          }
          @if (link(); as link) {
            <button matButton="filled" type="button" (click)="gotoTab.emit(link.tab)">
              {{ link.label | translate }}
            </button>
          }
        </div>
        @if (downloadCertificates.failure(); as failure) {
          <p class="text-danger" role="alert">{{ failure.text }}</p>
        }
      </div>
    }
  `,
  styles: `
    .stack {
      gap: var(--space-3);
      padding: var(--card-padding);
    }
    .cluster:empty {
      display: none;
    }
  `,
})
export class Viru2HomeInfoPaneComponent {
  protected readonly store = inject(AppStore);
  /**
   * This is the signal, not its value, so `link` follows when the override is switched.
   */
  private readonly adminOverride = inject(AdminService).enabled;
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);

  readonly viru = input.required<ViruEvent>();
  readonly isTeacher = input(false);
  readonly gotoTab = output<TournamentTab>();

  protected readonly panel = computed(() => panelOf(this.viru(), this.isTeacher()));
  /**
   * Null hides the button while heading and text remain. A teacher whose school is not entered,
   * for example, sees the live panel without its link to the leaderboards.
   */
  protected readonly link = computed(() => {
    const link = this.panel()?.link;
    return link && tabsOf(this.viru(), this.isTeacher(), this.adminOverride()).includes(link.tab) ? link : null;
  });

  /**
   * The event and the override are read at the press, so the dialog gets their current values. The
   * template shows the failure's text under the buttons itself, which is what `inline` goes with.
   */
  protected readonly downloadCertificates = action(
    () =>
      openCertificatesDialog(this.dialog, this.destroyRef, {
        viru: this.viru(),
        adminOverride: this.adminOverride(),
        showAllOrSelectedPanel: false,
      }),
    { inline: 'only' },
  );
}
