import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { environment } from '#env';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { AdminDloMatchListComponent } from './admin-dlo-match-list.component';
import { AdminDloMatchmakerUserComponent } from './admin-dlo-matchmaker-user.component';
import type { DloGame, DloMatch, DloUser } from './dlo-records';
import { DloApi } from './dlo.api';

/** Whether a match was made of these two games. It doesn't name them, so their results are compared. */
const isMadeOf = ({ user1Game, user2Game }: DloMatch, own: DloGame, opponent: DloGame) =>
  [own, opponent].every(({ correct_count, wrong_count }, place) => {
    const { correct, wrong } = [user1Game, user2Game][place];
    return correct === correct_count && wrong === wrong_count;
  });

/** Makes a match of two players' recorded games. The dialog's data is the first player, or nothing to choose one. */
@Component({
  selector: 'qlv-admin-dlo-match-maker-dialog',
  imports: [AdminDloMatchListComponent, AdminDloMatchmakerUserComponent, DialogComponent],
  templateUrl: './admin-dlo-match-maker-dialog.component.html',
  styles: `
    .columns {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(20rem, 100%), 1fr));
      align-items: start;
      gap: var(--space-5);
    }
    [actions] {
      min-inline-size: 0;
      justify-content: end;
      overflow-wrap: anywhere;
    }
    .share-code {
      font:
        40px/1.2 'Fira Code',
        monospace;
      overflow-wrap: anywhere;
    }
  `,
})
export class AdminDloMatchMakerDialogComponent {
  private readonly api = inject(DloApi);

  protected readonly user1 = signal(inject<DloUser | null>(MAT_DIALOG_DATA, { optional: true }));
  /** The games chosen. Choosing another player or another first game clears what follows. */
  protected readonly user1Game = linkedSignal<unknown, DloGame | null>({ source: this.user1, computation: () => null });
  protected readonly user2Game = linkedSignal<unknown, DloGame | null>({
    source: this.user1Game,
    computation: () => null,
  });
  protected readonly match = linkedSignal<unknown, DloMatch | null>({
    source: this.user1Game,
    computation: () => null,
  });
  protected readonly matchUrl = computed(() => `${environment.duelornSite}/mv/${this.match()?.code}`);

  protected readonly create = action(async (opponent: DloGame) => {
    const own = this.user1Game()!;
    this.user2Game.set(opponent);
    try {
      const { user_code } = this.user1()!;
      const match = await despiteLostAnswer(
        () => this.api.createMatch(own.code, opponent.code),
        async () => (await this.api.userMatches(user_code, own.code)).find((made) => isMadeOf(made, own, opponent)),
      );
      if (this.user1Game() === own) this.match.set(match);
    } catch (failure) {
      // Unless the choice is cleared, the same game can't be chosen again for another try.
      this.user2Game.set(null);
      throw failure;
    }
  });
}
