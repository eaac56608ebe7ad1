/*
 * Shows two buttons for one boolean and saves each change through GameApi. The shown value lives
 * in a writable signal that starts from the band, so it can run ahead of the server. Both buttons
 * go through one action, whose busy state disables the group during a save.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { type BaselineBand, GameApi } from '#app/game/stats/game.api';
import { action } from '#app/kit/state/action';

/**
 * Chooses whether the gigs of a class are collected every six weeks. The choice shows at once, and is taken back if it
 * can't be saved.
 */
@Component({
  selector: 'qlv-baseline-collect-toggle',
  imports: [MatButtonToggleModule, TranslatePipe],
  template: `
    <mat-button-toggle-group
      hideSingleSelectionIndicator
      [attr.aria-label]="band().name"
      [value]="enabled()"
      [disabled]="collectToggle.busy()"
      [disabledInteractive]="true"
    >
      <mat-button-toggle [value]="false" (change)="collectToggle(false)">{{
        'PLAY.gigReport.dontCollect' | translate
      }}</mat-button-toggle>
      <mat-button-toggle [value]="true" (change)="collectToggle(true)">{{
        'PLAY.gigReport.collect' | translate
      }}</mat-button-toggle>
    </mat-button-toggle-group>
  `,
  styles: `
    mat-button-toggle-group {
      --mat-button-toggle-shape: var(--radius-sm);
      --mat-button-toggle-selected-state-background-color: var(--primary);
      --mat-button-toggle-selected-state-text-color: var(--on-primary);

      margin-block: var(--space-1);

      @media (width < 600px) {
        flex-direction: column;
      }
    }
  `,
})
export class BaselineCollectToggleComponent {
  private readonly gameApi = inject(GameApi);

  readonly band = input.required<BaselineBand>();

  /**
   * Can be written like a plain signal, but takes its value from the band again when the parent
   * passes a different one.
   */
  protected readonly enabled = linkedSignal(() => this.band().enabled);
  protected readonly collectToggle = action(async (enabled: boolean) => {
    // Must be read before the new value is set, or there would be nothing to go back to. If the
    // signal is false and saving true fails, it shows true during the call and false afterwards.
    const before = this.enabled();
    this.enabled.set(enabled);
    try {
      await answerOf(this.gameApi.baselineSetBandEnabled(this.band().id, enabled));
    } catch (failure) {
      this.enabled.set(before);
      // Without this the promise would resolve as though the save had worked, and the action
      // wouldn't learn of the failure.
      throw failure;
    }
  });
}
