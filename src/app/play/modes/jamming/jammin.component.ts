import { Component, DestroyRef, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { JammingChoice } from '#app/core/state/user-settings';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { defaultJammingChoice, jammingCoins, JammingTablesService } from './jamming-tables.service';

const twoToTwelve = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

/** Jamming: the pupil's own choice of tables, without a clock. */
@Component({
  selector: 'qlv-jammin',
  imports: [ModePageComponent],
  providers: [ShownGame],
  template: `
    <qlv-mode-page
      resultsText="PLAY.gameModeTitle.jammin"
      [showScores]="false"
      [styleConfig]="{ bgPosition: 'bottom' }"
      (resetter)="startGame()"
    />
  `,
})
export class JamminComponent {
  private readonly shown = inject(ShownGame);
  private readonly store = inject(AppStore);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly voice = inject(VoiceListenerService);
  private readonly jammingTables = inject(JammingTablesService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The tables of this visit's games. They are worked out once, so that no table drops out between two games because the
   * pupil has become faster.
   */
  private tables?: number[];

  constructor() {
    void this.startGame();
  }

  protected async startGame(): Promise<void> {
    this.voice.reset();
    const choice = { ...defaultJammingChoice(), ...this.store.settings.jammin };
    if (!choice.multiplication && !choice.division) choice.multiplication = choice.division = true;
    this.tables ??= await this.tablesOf(choice);
    if (this.destroyRef.destroyed) return;

    const { multiplication, division, amount } = choice;
    const settings = this.gameMaker.createSoloGame('jamming', {
      multiplicationRatio: multiplication ? 1 : 0,
      divisionRatio: division ? 1 : 0,
      leftTables: this.tables,
      rightTables: twoToTwelve,
    });
    settings.coins = jammingCoins(choice);
    settings.questionCount = amount || defaultJammingChoice().amount;
    // The first letter of the saved game's name: "j" with both operators, "k" with multiplications only, "l" with
    // divisions only.
    settings.id = multiplication && division ? 'j' : multiplication ? 'k' : 'l';
    this.shown.show(settings, this.play.setupJammin(settings), { listens: false });
  }

  private async tablesOf({ tables, multiplication }: JammingChoice): Promise<number[]> {
    const closed = multiplication ? await this.jammingTables.closedTables().catch(() => []) : [];
    const open = tables.filter((table) => !closed.includes(table));
    return open.length ? open : twoToTwelve;
  }
}
