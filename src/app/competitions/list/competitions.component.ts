import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  viewChildren,
} from '@angular/core';
import { isStaffView, panelKeyOf as keyOf, statusOf } from '#app/competitions/battle-rules';
import { SnackbarService } from '#app/competitions/writing/snackbar.service';
import {
  type Competition,
  type CompetitionSearchFilter,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvSnackbarComponent } from '#app/kit/dv/notices/dv-snackbar.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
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

/** One page of battles as panels that open. The host filters and pages them. */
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
    :host(:focus) {
      outline: none;
    }
    qlv-competition-header.paper {
      padding: 0;
      overflow: hidden;
    }
    dv-snackbar {
      display: contents;
    }
    h2 {
      padding-block: var(--space-7);
      text-align: center;
    }
  `,
  providers: [BattleClock],
  host: { class: 'stack', tabindex: '-1' },
})
export class CompetitionsComponent {
  protected readonly snackbar = inject(SnackbarService);
  private readonly api = inject(CompetitionApi);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly store = inject(AppStore);

  /** A battle with `openResults` is open from the start; the list keeps that flag true to its panels. */
  readonly competitions = input<readonly Competition[] | null>();
  readonly filter = input<CompetitionSearchFilter | null>();
  readonly loading = input(false);
  /** Nothing opens, and nothing can be changed: for band battles, whose ids mean other battles to these calls. */
  readonly headersOnly = input(false);
  /** The battle to bring into view as soon as the list holds it; then it is cleared. */
  readonly autoScrollToId = model<number | null>(null);
  /** A battle was changed, copied or deleted. */
  readonly reloadSelectedBattles = output();

  protected readonly keyOf = keyOf;
  protected readonly opened = linkedSignal(() =>
    (this.competitions() ?? []).filter(({ openResults }) => openResults).map(keyOf),
  );
  protected readonly emptyText = computed(() => {
    const status = this.filter()?.status;
    if (status === CompetitionStatus.Upcoming && isStaffView(this.store)) return 'competition.getOneStarted';
    return status && emptyTexts[status];
  });
  protected readonly duplicate = action(async (battle: Competition) => {
    this.keepFocus();
    // Nobody knows what the service would have called it: the list shows whether it is there.
    const copy = await despiteLostAnswer(
      () => this.api.duplicate(battle),
      () => Promise.reject(new Error('Copies have no mark')),
    ).finally(() => this.reloadSelectedBattles.emit());
    const { Upcoming } = CompetitionStatus;
    const goesThere = !!copy?.startTs && statusOf(copy) === Upcoming && statusOf(battle) !== Upcoming;
    this.snackbar.showMessage(goesThere ? 'competition.copyComingUp' : 'competition.battleCreated');
  });
  private readonly panels = viewChildren<unknown, ElementRef<HTMLElement>>('panel', { read: ElementRef });

  constructor() {
    afterRenderEffect(() => {
      const panel = this.panels()[this.competitions()?.findIndex(({ id }) => id === this.autoScrollToId()) ?? -1];
      if (!panel) return;
      panel.nativeElement.scrollIntoView({ block: 'center', behavior: 'smooth' });
      this.autoScrollToId.set(null);
    });
  }

  /** On a phone a panel that closed above would move the one under the finger. */
  protected setOpen(battle: Competition, open: boolean): void {
    const key = keyOf(battle);
    const others = open && !this.store.isMobileBuild ? [] : this.opened().filter((other) => other !== key);
    this.opened.set(open ? [...others, key] : others);
    for (const each of this.competitions() ?? []) each.openResults = this.opened().includes(keyOf(each));
  }

  protected afterDeletion(battle: Competition): void {
    this.setOpen(battle, false);
    this.keepFocus();
    this.reloadSelectedBattles.emit();
  }

  /** The pressed button is about to go; the keyboard stays in the list. */
  private keepFocus(): void {
    this.host.focus({ preventScroll: true });
  }
}
