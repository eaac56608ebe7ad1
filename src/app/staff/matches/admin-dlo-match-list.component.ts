/*
 * Loads the matches that the service knows for one player and one of that player's games, and
 * shows them as radio buttons. The choice isn't stored here: the parent passes the selected match
 * in, and a click only emits the match it stands for. When the player or the game changes, the
 * list loads again; when it comes back empty, a sentence takes the place of the buttons.
 */
import { Component, inject, input, output, resource } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';
import { Loaded } from '#app/kit/state/loaded.component';
import type { DloGame, DloMatch, DloUser } from './dlo-records';
import { DloApi } from './dlo.api';

/** Lists the matches made with one of a player's games. */
@Component({
  selector: 'qlv-admin-dlo-match-list',
  imports: [Loaded, MatRadioModule],
  template: `
    <qlv-loaded [small]="true">
      <ng-template let-matches [of]="matches">
        @if (matches.length) {
          <mat-radio-group aria-label="Matches" [value]="selectedMatch()" (change)="matchSelected.emit($event.value)">
            @for (match of matches; track match.code) {
              <mat-radio-button [value]="match">
                <span class="sides">
                  @for (side of sidesOf(match); track $index) {
                    <span class="side">
                      {{ side.user.name }} <span class="vorlname">{{ side.user.vorlname }}</span>
                      <b class="correct">{{ side.game.correct }}<span class="sr-only"> correct</span></b>
                      <span class="text-danger">{{ side.game.wrong }}<span class="sr-only"> wrong</span></span>
                    </span>
                    @if ($first) {
                      <span>vs</span>
                    }
                  }
                </span>
              </mat-radio-button>
            }
          </mat-radio-group>
        } @else {
          <p>No-one has played against {{ user().name }} yet</p>
        }
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    mat-radio-group {
      display: grid;
      max-block-size: 400px;
      overflow: auto;
    }
    .sides,
    .side {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1) var(--space-3);
    }
    .side {
      column-gap: var(--space-1);
    }
    .vorlname {
      font-weight: 700;
    }
    .correct {
      color: color-mix(in srgb, var(--status-good) 60%, var(--on-surface));
    }
  `,
})
export class AdminDloMatchListComponent {
  private readonly api = inject(DloApi);

  readonly user = input.required<DloUser>();
  readonly selectedGame = input.required<DloGame>();
  /**
   * The radio group compares by identity, so a button is checked only if this is the very object
   * from the loaded list. A copy with the same code checks none.
   */
  readonly selectedMatch = input<DloMatch | null>(null);
  readonly matchSelected = output<DloMatch>();

  /**
   * Both inputs are required, so they are read inside the function, which runs after they are
   * bound; reading them while the class is set up would throw. Each change of either input gives
   * new params, which starts another load and drops the result of one still running.
   */
  protected readonly matches = resource({
    params: () => ({ user: this.user().user_code, game: this.selectedGame().code }),
    loader: ({ params }) => this.api.userMatches(params.user, params.game),
  });

  /**
   * Keeps the match's own order, whichever side the listed player is on. The template writes "vs"
   * after the first entry, so there have to be exactly two.
   */
  protected sidesOf({ user1, user2, user1Game, user2Game }: DloMatch) {
    return [
      { user: user1, game: user1Game },
      { user: user2, game: user2Game },
    ];
  }
}
