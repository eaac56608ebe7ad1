import { inject, Service, signal } from '@angular/core';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';

export const TapTooltipState = { Clock: 1, Score: 2, Settings: 3, Hidden: 4 } as const;
export type TapTooltipState = (typeof TapTooltipState)[keyof typeof TapTooltipState];

const stateToNext: Readonly<Record<TapTooltipState, TapTooltipState>> = {
  [TapTooltipState.Clock]: TapTooltipState.Score,
  [TapTooltipState.Score]: TapTooltipState.Settings,
  [TapTooltipState.Settings]: TapTooltipState.Hidden,
  [TapTooltipState.Hidden]: TapTooltipState.Hidden,
};

/**
 * Shows a pupil hints in the first Garage game, which never come back once they have been seen. So far the only one
 * shown is that at the settings button: nothing begins with the clock's or the score's.
 */
@Service()
export class TapTooltipService {
  private readonly store = inject(AppStore);
  private readonly users = inject(UserService);

  private readonly current = signal<TapTooltipState>(TapTooltipState.Hidden);
  readonly state = this.current.asReadonly();

  /** Begins with the hint at the settings button. */
  init(): void {
    if (!this.store.settings.garageTooltipsShown) this.current.set(TapTooltipState.Settings);
  }

  /** Call it when the pupil has done what the hint of that step shows. */
  next(step: TapTooltipState): void {
    if (this.current() === step) this.current.set(stateToNext[step]);
    if (this.current() === TapTooltipState.Hidden) void this.disable();
  }

  async disable(): Promise<void> {
    if (this.store.settings.garageTooltipsShown) return;
    await answerOf(this.users.saveGarageTooltipsSettings()).catch(() => console.warn('The hints may show again'));
    this.current.set(TapTooltipState.Hidden);
  }
}
