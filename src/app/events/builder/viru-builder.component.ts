import { Component, computed, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTabsModule } from '@angular/material/tabs';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruState } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { eventColours } from '#app/events/results/event-colours';
import { LeaderboardServerDialogComponent } from './dialogs/leaderboard-server-dialog.component';
import { ViruRecalcDialogComponent } from './dialogs/viru-recalc-dialog.component';
import type { BuilderEvent } from './form/event-form';
import { ViruBuilderFormComponent } from './form/viru-builder-form.component';
import { openWhenKnown } from './open-when-known';
import { ViruBuilderStatsComponent } from './viru-builder-stats.component';

const tabs = [
  { label: 'Live', state: ViruState.Open },
  { label: 'Draft', state: ViruState.Dev },
  { label: 'Closed', state: ViruState.Closed },
];

const newEvent = (): BuilderEvent => ({
  id: null,
  state: ViruState.Dev,
  name: '',
  population: '',
  restrictedTimes: true,
  dailyLimitSetting: true,
  dailyLimitMinutes: 60,
  competitionType: 'uk',
});

/** Identifies a panel. This is the event's id or, as long as it has none, its record. */
type PanelKey = number | BuilderEvent;

/** The staff's page for making events. It lists them by their state, and each opens into its form. */
@Component({
  selector: 'viru-builder',
  imports: [DvIconComponent, Loaded, MatButton, MatTabsModule, ViruBuilderFormComponent, ViruBuilderStatsComponent],
  templateUrl: './viru-builder.component.html',
  styleUrl: './viru-builder.component.scss',
  host: { class: 'work-page' },
})
export class ViruBuilderComponent {
  private readonly api = inject(ViruApi);
  private readonly dialog = inject(DialogService);

  /** The events that were loaded last. They stay if a reload fails, so that no open form disappears. */
  private readonly stored = signal<readonly BuilderEvent[]>([]);
  private readonly unsaved = signal<readonly BuilderEvent[]>([]);
  /**
   * Says which panels are open. A panel that was open before stays in here, and keeps its form with all that was typed.
   */
  private readonly expandedPanels = signal<ReadonlyMap<PanelKey, boolean>>(new Map());
  /** Set after a new event was saved. Its panel is opened again when the next list brings its id. */
  private awaitsNewId = false;

  protected readonly tabs = tabs;
  protected readonly selectedTab = signal<number>(ViruState.Open);

  protected readonly botws = resource({
    loader: async ({ abortSignal }) => {
      const events = await answerOf(this.api.customBotws());
      if (!abortSignal.aborted) this.take(events);
      return events;
    },
  });

  protected readonly panels = computed(() =>
    [...this.unsaved(), ...this.stored()]
      .map((viru) => {
        const key: PanelKey = viru.id ?? viru;
        const open = this.expandedPanels().get(key);
        const colours = eventColours(viru.styles);
        if (!viru.styles?.bgColor) colours['background-color'] = 'var(--surface-strong)';
        return {
          key,
          viru,
          colours,
          open: !!open,
          hasForm: open !== undefined,
          shown: viru.state === this.selectedTab(),
        };
      })
      .filter(({ shown, hasForm }) => shown || hasForm),
  );
  protected readonly empty = computed(() => !this.panels().some(({ shown }) => shown));

  protected readonly buildWpOverviewPage = action(() =>
    openWhenKnown(this.api.buildWpOverviewPage().then(({ url }) => url)),
  );

  protected newViru(): void {
    const viru = newEvent();
    this.unsaved.update((events) => [viru, ...events]);
    this.selectedTab.set(ViruState.Dev);
    this.onPanelExpanded(viru, true);
  }

  protected rebuildScores(): void {
    this.dialog.open(ViruRecalcDialogComponent, { width: '640px' });
  }

  protected cacheLengthDialog(): void {
    this.dialog.open(LeaderboardServerDialogComponent, { width: '560px' });
  }

  protected onPanelExpanded(key: PanelKey, open: boolean): void {
    this.expandedPanels.update((panels) => new Map(panels).set(key, open));
  }

  protected onViruSaved(viru: BuilderEvent): void {
    if (!viru.id) {
      // This form doesn't know the event's new id, and would make the same event again with the next save.
      this.takeOff(viru);
      this.awaitsNewId = true;
    }
    reloadAfterChange(this.botws);
  }

  protected takeOff(viru: BuilderEvent): void {
    this.unsaved.update((events) => events.filter((other) => other !== viru));
    this.stored.update((events) => events.filter(({ id }) => id !== viru.id));
  }

  private take(events: readonly BuilderEvent[]): void {
    const known = new Set(this.stored().map(({ id }) => id));
    const newest = Math.max(0, ...events.map(({ id }) => (known.has(id) ? 0 : id!)));
    if (this.awaitsNewId && newest) this.onPanelExpanded(newest, true);
    this.awaitsNewId = false;
    this.stored.set(events);
  }
}
