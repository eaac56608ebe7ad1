/*
 * Loads the actor's tournaments, splits them by status and picks those that belong to the chosen
 * filter, with at most one panel open at a time. The resource holds the list; known, botws, panels
 * and isEmpty derive from it in that order. A panel that was once opened stays among the panels
 * whatever the filter, and isListed tells whether it belongs to the present view. The list is
 * renewed in two ways: initBotws follows a change that was just saved, and refresh quietly fetches
 * what changed elsewhere.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { MatTabsModule } from '@angular/material/tabs';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { tickingClock } from '#app/core/display/ticking-clock';
import type { ViruListEntry, ViruStatus } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AdminService } from '#app/core/platform/admin.service';
import { injectActor } from '#app/events/groups/actor';
import { FoldPanelComponent } from '#app/events/panels/fold-panel.component';
import { ViruCertificatesComponent } from '#app/events/panels/viru-certificates.component';
import { ViruCompetitionEnrollmentComponent } from '#app/events/panels/viru-competition-enrollment.component';
import { ViruCompetitionInfoComponent } from '#app/events/panels/viru-competition-info.component';
import { ViruCompetitionResultsComponent } from '#app/events/results/viru-competition-results.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { keptValue } from '#app/kit/state/kept-value';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { ViruEditComponent } from './viru-edit.component';

/**
 * These statuses are also the keys of emptyTexts and of what botws returns, so a new status has to
 * be added in all three places.
 */
const filters = [
  { status: 'present', label: 'viru.inPlay' },
  { status: 'future', label: 'viru.comingUp' },
  { status: 'past', label: 'viru.completed' },
] as const;
const emptyTexts = {
  present: 'viru.noActiveCompetitions',
  future: 'viru.getOneStarted',
  past: 'viru.noCompletedCompetitions',
};
const resultTabs = [
  { type: 'school', label: 'viru.schoolResults' },
  { type: 'band', label: 'viru.classResults' },
  { type: 'pupil', label: 'viru.pupilResults' },
] as const;

/** The tournaments in which the school or trust takes part: those in play, to come or over. */
@Component({
  selector: 'qlv-viru-competitions-list',
  imports: [
    ChoiceComponent,
    DatePipe,
    DvProcessingPauseAlertComponent,
    FoldPanelComponent,
    Loaded,
    MatTabsModule,
    MatTooltip,
    TranslateHtmlPipe,
    TranslatePipe,
    ViruCertificatesComponent,
    ViruCompetitionEnrollmentComponent,
    ViruCompetitionInfoComponent,
    ViruCompetitionResultsComponent,
    ViruEditComponent,
  ],
  templateUrl: './viru-competitions-list.component.html',
  styles: `
    h2 {
      margin: 0;
      font-size: var(--text-lg);
    }
    .name {
      flex: 1 1 12rem;
    }
    .badge {
      padding: var(--space-1) var(--space-2);
      border: 0;
      border-radius: var(--radius-full);
      background: var(--mark);
      color: var(--on-mark);
      font-size: var(--text-xs);
      line-height: 1;
    }
    span.badge {
      margin-inline-start: var(--space-1);
    }
    button.badge {
      position: relative;
      z-index: 1;
      min-block-size: 24px;
      cursor: copy;
    }
    .tab {
      margin: var(--space-4) var(--space-1) var(--space-1);
    }
    qlv-viru-edit,
    qlv-viru-competition-enrollment {
      display: block;
    }
  `,
  host: { class: 'stack' },
})
export class ViruCompetitionsListComponent {
  protected readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  private readonly clipboard = inject(Clipboard);
  private readonly snackBar = inject(MatSnackBar);
  private readonly translate = inject(TranslateService);

  /** Is sent with the request for the list. No page sets it yet. */
  readonly fullList = input(false);

  protected readonly adminOverride = inject(AdminService).enabled;
  protected readonly filters = filters;
  protected readonly emptyTexts = emptyTexts;
  protected readonly resultTabs = resultTabs;
  protected readonly filter = signal<ViruStatus>('present');
  /** The open panel, which stays where it was opened when its tournament begins or ends. */
  protected readonly opened = signal<{ id: number; filter: ViruStatus } | null>(null);
  protected readonly now = tickingClock(15_000);
  /**
   * The panels that were opened, by id, with the state that their tournaments had then. They are kept when another filter
   * hides them or the tournament ends, with all that was typed there.
   */
  protected readonly kept = signal<ReadonlyMap<number, ViruStatus>>(new Map());

  protected readonly list = resource({
    // Only fullList is tracked: a change of it loads the list anew, while what the loader itself
    // reads, such as actor.orgId, does not.
    params: () => ({ full: this.fullList() }),
    loader: ({ params }) => this.api.competitionList(this.actor.orgId, params.full),
  });
  private readonly known = keptValue(this.list);
  protected readonly botws = computed(() => {
    const all = this.known() ?? [];
    const those = (wanted: ViruStatus) => all.filter(({ status }) => status === wanted);
    // filter makes a new array, so sorting the past ones, latest end first, leaves the loaded list
    // as it was. The order of these keys is also the order of the panels.
    return { present: those('present'), future: those('future'), past: those('past').sort((a, b) => b.end - a.end) };
  });

  /**
   * Holds more than the filter asks for: with 'future' chosen, a tournament 7 that is in play
   * stays in here if it was ever opened, so its panel needn't be made anew.
   */
  protected readonly panels = computed(() =>
    Object.values(this.botws())
      .flat()
      .filter(({ id, status }) => status === this.filter() || this.kept().has(id)),
  );

  /**
   * Asks isListed instead of counting panels, which may hold kept ones that don't belong to the
   * filter.
   */
  protected readonly isEmpty = computed(() => !this.panels().some((entry) => this.isListed(entry)));

  /** Shows the tournaments as they were changed. */
  readonly initBotws = (): Promise<void> =>
    showChange(this.list, () => this.api.competitionList(this.actor.orgId, this.fullList()));

  /** Shows what has changed meanwhile. If that can't be loaded, the list stays, with all that is typed in its panels. */
  async refresh(): Promise<void> {
    // The snapshot is compared again after the request: if the list was reloaded or set meanwhile,
    // this answer may be the older one and is dropped.
    const shown = this.list.snapshot();
    const latest = await this.api.competitionList(this.actor.orgId, this.fullList()).catch(() => null);
    if (latest && this.list.snapshot() === shown) this.list.set(latest);
  }

  filterWhen(filter: ViruStatus): void {
    // opened is left alone, so the open panel is remembered for when its filter is chosen again.
    this.filter.set(filter);
  }

  protected isListed({ id, status }: ViruListEntry): boolean {
    const opened = this.opened();
    // If tournament 7 is opened under 'present' and then ends, its status is 'past' but opened
    // still holds 7 with 'present'. It is then listed under both filters until it is closed or
    // another is opened.
    return status === this.filter() || (opened?.id === id && opened.filter === this.filter());
  }

  protected toggle({ id, status }: ViruListEntry): void {
    this.opened.update((opened) => (opened?.id === id ? null : { id, filter: this.filter() }));
    // The signal notices a change only if it gets a new map; returning the same one leaves its
    // readers alone. The status from the first opening stays, even if the panel is opened again
    // later.
    this.kept.update((kept) => (kept.has(id) ? kept : new Map(kept).set(id, status)));
  }

  protected copyId(id: number): void {
    // copy returns false when the text could not be copied, and then no message claims that it
    // was.
    if (!this.clipboard.copy(String(id))) return;
    this.snackBar.open(this.translate.instant('viru.idCopied'), undefined, { duration: 2000 });
  }
}
