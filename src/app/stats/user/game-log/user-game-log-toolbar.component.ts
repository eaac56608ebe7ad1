import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { CsvButtonComponent } from '#app/kit/dialogs/frame/csv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';
import { action } from '#app/kit/state/action';
import { GameLogService, GameLogType } from './game-log.service';

/** Above the game log on a phone: its title, its filter and its download. */
@Component({
  selector: 'qlv-user-game-log-toolbar',
  imports: [CsvButtonComponent, DvIconComponent, MatButton, MatDatepickerModule, MatSelectModule, TranslatePipe],
  providers: [provideCalendar()],
  templateUrl: './user-game-log-toolbar.component.html',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-1);
    }
    h3 {
      margin: 0;
      color: inherit;
      font-size: var(--text-md);
    }
    .spacer {
      flex: 1;
    }
    .fields {
      flex-basis: 100%;
      gap: var(--space-2);
      margin-block-end: var(--space-2);
    }
  `,
})
export class UserGameLogToolbarComponent {
  protected readonly store = inject(AppStore);
  protected readonly gameLogService = inject(GameLogService);

  /** The log has found no games, so there are none to show. */
  readonly isEmpty = input(true);

  protected readonly gameTypes = Object.entries(GameLogType).map(([name, code]) => ({ name, code }));
  protected readonly lastDay = computed(() => {
    const { endTs } = this.gameLogService.filter();
    return endTs && new Date(endTs.getTime() - 1);
  });
  protected readonly downloadCsv = action(() => this.gameLogService.downloadCsv());
}
