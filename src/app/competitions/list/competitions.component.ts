import { afterRenderEffect, Component, computed, ElementRef, inject, input, model, viewChildren } from '@angular/core';
import { panelKeyOf, statusOf, withChange } from '#app/competitions/battle-rules';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { SnackbarService } from '#app/competitions/writing/snackbar.service';
import {
  type Competition,
  type CompetitionPayload,
  type CompetitionSearchFilter,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvSnackbarComponent } from '#app/kit/dv/notices/dv-snackbar.component';
import { focusPart } from '#app/kit/focus/keep-focus';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { bringIntoView } from '#app/kit/presses/keeps-place.directive';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { BattleClock } from './battle-clock';
import { CompetitionHeaderComponent } from './competition-header.component';
import { CompetitionPanelComponent } from './competition-panel.component';

const emptyTexts: Partial<Record<CompetitionStatus, string>> = {
  [CompetitionStatus.Active]: 'competition.noActiveCompetitions',
  [CompetitionStatus.Upcoming]: 'competition.noUpcomingCompetitions',
  [CompetitionStatus.Past]: 'competition.noCompletedCompetitions',
};

/**
 * Shows one page of battles, each as a panel that opens. The host chooses the battles and has the buttons for other
 * pages.
 */
@Component({
  selector: 'qlv-competitions',
  imports: [
    CompetitionHeaderComponent,
    CompetitionPanelComponent,
    DvSnackbarComponent,
    LoadingComponent,
    TranslateHtmlPipe,
  ],
  templateUrl: './competitions.component.html',
  styles: `
    qlv-competition-header.paper {
      padding: 0;
      overflow: hidden;
    }
    dv-snackbar {
      display: contents;
    }
    /* The list stays as it is, so the sign of waiting lies over it, wherever the teacher looks. */
    .copying {
      position: fixed;
      inset-inline: 0;
      inset-block-start: 50%;
      z-index: 1;
      transform: translateY(-50%);
      pointer-events: none;
      animation: late 200ms;
    }
    @keyframes late {
      from,
      to {
        visibility: hidden;
      }
    }
    h2 {
      padding-block: var(--space-7);
      text-align: center;
    }
  `,
  providers: [BattleClock],
  host: { class: 'stack' },
})
export class CompetitionsComponent {
  protected readonly snackbar = inject(SnackbarService);
  private readonly api = inject(CompetitionApi);
  private readonly competitionService = inject(CompetitionService);
  private readonly store = inject(AppStore);

  /**
   * The battles to show; the panel of one with `openResults` is open. The list never changes a record: it puts a new
   * one in its place.
   */
  readonly competitions = model<readonly Competition[] | null>();
  readonly filter = input<CompetitionSearchFilter | null>();
  readonly loading = input(false);
  /** Whether the host has the button for a new battle. */
  readonly canCreate = input(false);
  /**
   * Shows battles that can neither be opened nor changed. Band battles need this: their ids mean other battles to the
   * calls of this list.
   */
  readonly headersOnly = input(false);
  /** The id of a battle to scroll to. It is set to null once the list has the battle and has scrolled there. */
  readonly autoScrollToId = model<number | null>(null);

  /** Tells the panels apart. One stays with its battle through a change of dates, unless battles share their ids. */
  protected readonly keyOf = computed(() => {
    const battles = this.competitions() ?? [];
    const isEnough = new Set(battles.map(({ id }) => id)).size === battles.length;
    return (battle: Competition) => (isEnough ? battle.id : panelKeyOf(battle));
  });
  protected readonly emptyText = computed(() => {
    const status = this.filter()?.status;
    if (status === CompetitionStatus.Upcoming && this.canCreate()) return 'competition.getOneStarted';
    return status && emptyTexts[status];
  });
  protected readonly duplicate = action(async (battle: Competition) => {
    const pressed = document.activeElement;
    const original = this.panelOf((one) => one === battle);
    let copy: CompetitionPayload | null = null;
    bringIntoView(() => {
      // Whoever has begun something else meanwhile stays there.
      const made = document.activeElement === original ? this.panelOf(({ id }) => id === copy?.id) : undefined;
      focusPart(made);
      return made;
    });
    // If the answer is lost, nobody knows the copy's name, so it can't be looked for: the new list shows whether it is
    // there.
    copy = await despiteLostAnswer(
      () => this.api.duplicate(battle),
      () => Promise.reject(new Error('Copies have no mark')),
    ).finally(() => this.competitionService.changed.next());
    // The keyboard leaves the button, which one Enter too many would press again, and goes on at the copy.
    if (document.activeElement === pressed) focusPart(original);
    const { Upcoming } = CompetitionStatus;
    const goesThere = !!copy?.startTs && statusOf(copy) === Upcoming && statusOf(battle) !== Upcoming;
    this.snackbar.showMessage(goesThere ? 'competition.copyComingUp' : 'competition.battleCreated');
  });
  private readonly panels = viewChildren<unknown, ElementRef<HTMLElement>>('panel', { read: ElementRef });

  constructor() {
    afterRenderEffect(() => {
      const panel = this.panelOf(({ id }) => id === this.autoScrollToId());
      if (!panel) return;
      bringIntoView(() => panel);
      this.autoScrollToId.set(null);
    });
  }

  /**
   * Opening a panel closes the others. Not on phones, where a panel that closes above would move the one under the
   * finger.
   */
  protected setOpen(battle: Competition, open: boolean): void {
    const closesOthers = open && !this.store.isMobileBuild;
    const others = closesOthers ? this.competitions()?.filter(({ openResults }) => openResults) : [];
    for (const other of others ?? []) this.change(other, { openResults: false });
    this.change(battle, { openResults: open });
  }

  private change(battle: Competition, change: Partial<Competition>): void {
    this.competitions.update((battles) => battles && withChange(battles, battle, change));
  }

  private panelOf(isIt: (battle: Competition) => boolean): HTMLElement | undefined {
    return this.panels()[this.competitions()?.findIndex(isIt) ?? -1]?.nativeElement;
  }
}
