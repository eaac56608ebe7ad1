import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { isCompleted, isFuture } from '#app/competitions/battle-rules';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { injectAsync } from '#app/core/platform/inject-async';
import { AppStore } from '#app/core/state/app.store';
import { pngBattleIcon, svgBattleIcon } from '#app/kit/dv/icons/battle-icon';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { action } from '#app/kit/state/action';
import { BattleClock } from './battle-clock';

/**
 * A battle's header as staff see it. It says who made the battle and when it runs, and has buttons to change, copy and
 * delete it.
 */
@Component({
  selector: 'qlv-competition-staff-line',
  imports: [DvIconComponent, FromUnixPipe, MatTooltip, TranslatePipe],
  templateUrl: './competition-staff-line.component.html',
  styleUrl: './competition-staff-line.component.scss',
})
export class CompetitionStaffLineComponent {
  protected readonly store = inject(AppStore);
  private readonly now = inject(BattleClock).now;
  private readonly destroyRef = inject(DestroyRef);
  private readonly editing = injectAsync(() =>
    import('./editing/battle-editing.service').then((module) => module.BattleEditingService),
  );

  readonly competition = input.required<Competition>();
  /** While the panel is open, there are buttons to change the name and the icon. */
  readonly open = input(false);
  /** Hides the buttons that copy, delete and open the battle. */
  readonly locked = input(false);
  readonly duplicate = output();

  protected readonly svgIcon = svgBattleIcon;
  protected readonly pngIcon = pngBattleIcon;
  protected readonly upcoming = computed(() => isFuture(this.competition(), this.now()));
  protected readonly completed = computed(() => isCompleted(this.competition(), this.now()));
  protected readonly isSameDay = computed(() => {
    const { startTs, endTs } = this.competition();
    return new Date(startTs).toDateString() === new Date(endTs).toDateString();
  });
  protected readonly owner = computed(() => {
    const { ownerUserSalutation, ownerUserLastname } = this.competition();
    return ownerUserSalutation && ownerUserLastname ? `${ownerUserSalutation} ${ownerUserLastname}` : null;
  });

  /** Opens a dialog, unless the teacher has gone on to another page while its code was loading. */
  protected readonly edit = action(
    async (what: 'editName' | 'editIcon') => {
      const editing = await this.editing();
      if (!this.destroyRef.destroyed) editing[what](this.competition());
    },
    { opens: true },
  );
  protected readonly deleteBattle = action(async () => {
    const editing = await this.editing();
    if (!this.destroyRef.destroyed) await editing.deleteBattle(this.competition());
  });
}
