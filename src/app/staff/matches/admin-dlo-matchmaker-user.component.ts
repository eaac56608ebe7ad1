import { Component, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { DatePipe } from '#app/core/display/date.pipe';
import { TitleCasePipe } from '#app/kit/pipes/title-case.pipe';
import { keptValue } from '#app/kit/state/kept-value';
import { Loaded } from '#app/kit/state/loaded.component';
import type { DloGame, DloUser } from './dlo-records';
import { DloApi } from './dlo.api';

const leastSearch = 3;

/** Finds a player and chooses one of their recorded games. */
@Component({
  selector: 'qlv-admin-dlo-matchmaker-user',
  imports: [Loaded, MatAutocompleteModule, MatButton, MatInputModule, MatRadioModule, DatePipe, TitleCasePipe],
  templateUrl: './admin-dlo-matchmaker-user.component.html',
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { class: 'paper stack', '[attr.title]': 'null' },
})
export class AdminDloMatchmakerUserComponent {
  private readonly api = inject(DloApi);

  readonly user = input<DloUser | null>();
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly selectedGame = input<DloGame | null>(null);
  /** The other player's game, which can't be chosen here. */
  readonly taken = input<DloGame | null>(null);
  readonly disabled = input(false);
  /** The chosen player; null if the choice was cleared. */
  readonly userChosen = output<DloUser | null>();
  readonly gameSelected = output<DloGame>();

  protected readonly picked = linkedSignal(() => (this.user()?.id ? this.user() : null));
  protected readonly search = signal('');
  protected readonly foundUsers = resource({
    params: () => (this.search().length >= leastSearch ? this.search() : undefined),
    loader: ({ params }) => this.api.searchUsers(params),
  });
  /** The players found. They stay on the screen while the next search runs. */
  protected readonly suggestions = keptValue(this.foundUsers, this.picked);
  protected readonly games = resource({
    params: () => this.picked(),
    loader: async ({ params }) => (params?.user_code ? this.api.userGames(params.user_code) : []),
  });

  /** The name of the chosen player, or the text that is being typed. */
  protected readonly nameOf = (user: DloUser | string | null): string =>
    typeof user === 'string' ? user : (user?.name ?? '');

  protected choose(user: DloUser | null): void {
    this.search.set('');
    this.picked.set(user);
    this.userChosen.emit(user);
  }
}
