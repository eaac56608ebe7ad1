import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  type Competition,
  type CompetitionSearchFilter,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { BattleClock } from './battle-clock';
import { CompetitionPanelComponent } from './competition-panel.component';

const emptyTexts: Partial<Record<CompetitionStatus, string>> = {
  [CompetitionStatus.Active]: 'competition.noActiveCompetitions',
  [CompetitionStatus.Upcoming]: 'competition.noUpcomingCompetitions',
  [CompetitionStatus.Past]: 'competition.noCompletedCompetitions',
};

/** The occurrences of a series may share their id. */
const keyOf = ({ id, startTs, endTs }: Competition) => `${id}-${startTs}-${endTs}`;

/** One page of battles as panels that open. The host filters and pages them. */
@Component({
  selector: 'qlv-competitions',
  imports: [CompetitionPanelComponent, LoadingComponent, TranslatePipe],
  template: `
    @if (loading() || !competitions()) {
      <qlv-loading />
    } @else {
      @for (battle of competitions(); track keyOf(battle)) {
        <qlv-competition-panel
          #panel
          [competition]="battle"
          [open]="opened().includes(keyOf(battle))"
          (openChange)="setOpen(battle, $event)"
        />
      } @empty {
        @if (emptyText(); as text) {
          <h2>{{ text | translate }}</h2>
        }
      }
    }
  `,
  styles: `
    h2 {
      padding-block: var(--space-7);
      text-align: center;
    }
  `,
  providers: [BattleClock],
  host: { class: 'stack' },
})
export class CompetitionsComponent {
  private readonly store = inject(AppStore);

  /** A battle with `openResults` is open from the start. */
  readonly competitions = input<readonly Competition[] | null>();
  readonly filter = input<CompetitionSearchFilter | null>();
  readonly loading = input(false);
  /** The battle to bring into view as soon as the list holds it; then it is cleared. */
  readonly autoScrollToId = model<number | null>(null);

  protected readonly keyOf = keyOf;
  protected readonly opened = linkedSignal(() =>
    (this.competitions() ?? []).filter(({ openResults }) => openResults).map(keyOf),
  );
  protected readonly emptyText = computed(() => {
    const status = this.filter()?.status;
    return status && emptyTexts[status];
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
  }
}
