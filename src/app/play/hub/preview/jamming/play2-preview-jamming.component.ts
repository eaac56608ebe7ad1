import { Component, computed, DestroyRef, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '#app/core/domain/users/user.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import type { JammingChoice } from '#app/core/state/user-settings';
import { Play2Store } from '#app/core/storage/play2.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { TimestablesEditComponent } from '#app/game/tables/timestables-edit.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import {
  defaultJammingChoice,
  jammingCoins,
  JammingTablesService,
} from '#app/play/modes/jamming/jamming-tables.service';

const saveDelayMs = 2000;
/** Milliseconds. The next choice waits no longer for the one before, whose answer may never come. */
const patienceMs = 15_000;
/** The device keeps a choice under this name until the service has it. */
const unsent = 'unsentJammin';
const fields = ['multiplication', 'division', 'tables', 'amount'] as const;

/**
 * Lets the pupil choose what to practise. The choice holds at once, and is saved when it has come to rest; without a
 * connection, once there is one.
 */
@Component({
  selector: 'qlv-play2-preview-jamming',
  imports: [
    DvIconComponent,
    LoadingComponent,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    TimestablesEditComponent,
    TranslatePipe,
  ],
  templateUrl: './play2-preview-jamming.component.html',
  styleUrl: './play2-preview-jamming.component.scss',
  host: { '(window:online)': 'hasUnsavedChanges && save()' },
})
export class Play2PreviewJammingComponent {
  protected readonly store = inject(AppStore);
  private readonly userService = inject(UserService);
  private readonly jammingTables = inject(JammingTablesService);
  private readonly play2Store = inject(Play2Store);
  private readonly reports = inject(ErrorReportService);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<GameModeSettings>();

  protected readonly settings = computed(() => complete(this.store.settings.jammin) ?? defaultJammingChoice());
  protected readonly coins = computed(() => jammingCoins(this.settings()));
  protected readonly loading = signal(true);
  /** Tables that the pupil knows too well to earn anything by multiplying; they stay open for divisions. */
  private readonly closedTables = signal<readonly number[]>([]);
  protected readonly disabledTables = computed(() => (this.settings().multiplication ? this.closedTables() : []));

  protected readonly operators = [
    { multiplication: true, division: true, signs: '× ÷', text: 'PLAY.preview.multiplicationDivison' },
    { multiplication: true, division: false, signs: '×', text: 'PLAY.preview.multiplicationOnly' },
    { multiplication: false, division: true, signs: '÷', text: 'PLAY.preview.divisionOnly' },
  ].map((choice) => ({ ...choice, coins: jammingCoins(choice) }));
  protected readonly amounts = [10, 20, 30] as const;

  protected hasUnsavedChanges = false;
  private lastSave: Promise<unknown> = Promise.resolve();
  private saveTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.saveTimer);
      if (this.hasUnsavedChanges) void this.save();
    });
    if (!complete(this.store.settings.jammin)) this.change(defaultJammingChoice());
    void this.sendEarlier();
    void this.closeTables();
  }

  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }

  /** Without either operator there would be nothing to ask: both count then. No button asks for that. */
  protected updateOperators(multiplication: boolean, division: boolean): void {
    const neither = !multiplication && !division;
    this.change({ multiplication: multiplication || neither, division: division || neither });
    this.dropClosedTables();
  }

  protected updateAmount(amount: JammingChoice['amount']): void {
    this.change({ amount });
  }

  protected updateTables(tables: number[]): void {
    this.change({ tables });
  }

  /** Singers stand for the amount of questions: one for every ten. */
  protected singersOf(amount: number): unknown[] {
    return Array(amount / 10);
  }

  private change(change: Partial<JammingChoice>): void {
    this.choose(change);
    this.hasUnsavedChanges = true;
    clearTimeout(this.saveTimer);
    this.saveTimer = setTimeout(() => void this.save(), saveDelayMs);
  }

  /** Puts the choice into the store, where the game reads it, before it is saved. */
  private choose(change: Partial<JammingChoice>): void {
    this.store.settings = { ...this.store.settings, jammin: { ...this.settings(), ...change } };
  }

  /** Saves one choice after the other, so that the latest one wins. */
  protected save(): Promise<unknown> {
    const choice = this.settings();
    const userId = this.store.user?.id;
    this.play2Store.set(unsent, choice);
    return (this.lastSave = this.lastSave.then(async () => {
      if (!this.store.isStillHere(userId)) return;
      try {
        await withTimeout(this.userService.saveGeneralSetting('jammin', choice), 'the choice', patienceMs);
        // A change that came while this one was being saved has still to be saved.
        if (choice !== this.settings()) return;
        this.hasUnsavedChanges = false;
        this.play2Store.set(unsent, null);
      } catch (failure) {
        console.warn(`The Jamming choice holds on this device only: ${errorToText(failure)}`);
      }
    }));
  }

  /** Takes up a choice that could not be sent before the page was closed. */
  private async sendEarlier(): Promise<void> {
    const choice = await this.play2Store.get<JammingChoice>(unsent).catch(() => null);
    if (choice && !this.hasUnsavedChanges) this.change(choice);
  }

  private async closeTables(): Promise<void> {
    try {
      this.closedTables.set(await this.jammingTables.closedTables());
      this.dropClosedTables();
    } catch (failure) {
      const cause = (failure as Error | null)?.stack ?? errorToText(failure);
      const message = `Failed to set jamming tables settings with message: ${cause}`;
      this.reports.addBreadcrumb({ category: 'play', level: 'error', message });
    }
    this.loading.set(false);
  }

  /** Takes closed tables out of the choice. The pupil didn't ask for that, so it is saved only with the next choice. */
  private dropClosedTables(): void {
    const tables = this.settings().tables.filter((table) => !this.disabledTables().includes(table));
    if (tables.length < this.settings().tables.length) this.choose({ tables });
  }
}

const complete = (choice: Partial<JammingChoice> | undefined): JammingChoice | null =>
  choice && fields.every((field) => choice[field] !== undefined) ? (choice as JammingChoice) : null;
