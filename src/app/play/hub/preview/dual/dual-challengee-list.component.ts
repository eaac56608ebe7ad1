/*
 * Loads the possible opponents according to `restriction`, collects the chosen ones and opens a
 * new challenge with their ids. The lists report taps to `toggle`, which alone changes
 * `selectedUsers`; that signal feeds the names on show and the address of the new game. `load`
 * returns either classes, whose members are loaded later, or the people themselves.
 */
import { LiveAnnouncer } from '@angular/cdk/a11y';
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { Loaded } from '#app/kit/state/loaded.component';
import type { VorlslamRestriction } from '#app/play/modes/vorlslam/vorlslam-challenge';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { DualChallengeeGridComponent, type VorlslamCompetitor } from './dual-challengee-grid.component';
import { type CompetitorBand, DualChallengeeListBandComponent } from './dual-challengee-list-band.component';

interface Competitors {
  students?: VorlslamCompetitor[];
  teachers?: VorlslamCompetitor[];
}

/** Picks whom to challenge: a pupil one opponent, an adult as many as wanted. */
@Component({
  selector: 'qlv-dual-challengee-list',
  imports: [
    DualChallengeeGridComponent,
    DualChallengeeListBandComponent,
    Loaded,
    MatButton,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  templateUrl: './dual-challengee-list.component.html',
  styles: `
    :host,
    qlv-loaded {
      display: grid;
      gap: var(--space-4);
    }
    /* Always in sight, however long the class is; above the phone's navigation bar. */
    .chosen {
      position: sticky;
      inset-block-end: 72px;
      box-shadow: var(--shadow-3);
      display: grid;
      gap: var(--space-3);
      padding: var(--space-4);
      border-radius: var(--radius-md);
      background: var(--surface-strong);
      color: var(--on-surface-strong);
    }
    /* Three lines: a whole class would cover the list. */
    p {
      max-block-size: calc(3 * 1.45em);
      overflow-y: auto;
    }
    @media (height < 480px) {
      .chosen {
        grid-template-columns: minmax(0, 1fr) auto;
        align-items: center;
        padding: var(--space-2) var(--space-3);
      }
    }
  `,
})
export class DualChallengeeListComponent {
  private readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);
  private readonly router = inject(Router);
  private readonly announcer = inject(LiveAnnouncer);
  private readonly translate = inject(TranslateService);

  readonly restriction = input.required<VorlslamRestriction>();

  /**
   * Read once, when the component is created; a later change of role has no effect here.
   */
  protected readonly isHome = this.store.isFamily || this.store.isTutor;
  /** The chosen opponents, in the order in which they were chosen. */
  protected readonly selectedUsers = signal<readonly VorlslamCompetitor[]>([]);
  protected readonly names = computed(() =>
    this.selectedUsers()
      .map(({ name }) => name)
      .join(', '),
  );
  /**
   * A new restriction loads the opponents again but leaves the selection as it is.
   */
  protected readonly opponents = resource({
    params: () => this.restriction(),
    loader: ({ params }) => this.load(params),
  });

  /**
   * Gives up the tapped users if all of them were chosen already, and otherwise chooses them. With
   * 1, 2 and 3 chosen, a tap on 2 leaves 1 and 3. Tapping 2 and 4 together gives 1, 3, 2, 4, so
   * nobody is in the list twice.
   */
  protected toggle(users: readonly VorlslamCompetitor[]): void {
    const ids = users.map(({ id }) => Number(id));
    const others = this.selectedUsers().filter(({ id }) => !ids.includes(Number(id)));
    // Taking the tapped users out must have removed as many as were tapped. With 1, 2, 3 chosen
    // and 2 tapped, 2 + 1 = 3 holds; with 2 and 4 tapped, 2 + 2 = 4 doesn't. This needs distinct
    // ids among the tapped.
    const isChosen = others.length + users.length === this.selectedUsers().length;
    // One name is read out at once; a whole class would be far too long to listen to.
    if (!isChosen && users.length === 1) void this.announcer.announce(users[0].name, 'assertive');
    // A pupil's new choice replaces the old one, which keeps the selection to one opponent.
    if (this.store.isStudent) this.selectedUsers.set(isChosen ? [] : users);
    else this.selectedUsers.set(isChosen ? others : [...others, ...users]);
  }

  protected startNewChallenge(): void {
    const ids = this.selectedUsers().map(({ id }) => id);
    // The ids form a single segment of the path, such as "4,9", in the order of choice. Nothing
    // happens while nobody is chosen.
    if (ids.length) void this.router.navigate([`${rolePrefix(this.store)}/game/play/vorlslam/new`, ids.join(',')]);
  }

  /**
   * The possible opponents: all classes where everybody may be challenged, otherwise the people whom the service
   * allows.
   */
  private async load({ overall, teacher_challenge: teachers }: VorlslamRestriction) {
    const { user, org, isManager } = this.store;
    const [userId, orgId] = [user?.id ?? 0, org?.id ?? 0];
    // A family or a tutor has no use for classes and gets the people directly, whatever the
    // restriction says. Managers of a school see the classes regardless of `overall`.
    if (!this.isHome && (isManager || overall === 'org')) {
      const bands = await answerOf(this.gameApi.vorlslamBands<CompetitorBand>(userId, orgId));
      // The id 0 makes the member list load teachers instead of a class. Pupils get this entry
      // only if teachers may be challenged.
      const staff =
        isManager || teachers === 'yes' ? [{ id: 0, name: this.translate.instant('COMMON.teachers') as string }] : [];
      return { bands: [...bands, ...staff] };
    }
    // This call answers with one record of two lists, and not with a list as its type says.
    const reply = (await answerOf(this.gameApi.vorlslamCompetitors(userId, orgId))) as Competitors;
    // Either list may be missing from the reply and is then undefined here.
    return { students: reply.students, teachers: reply.teachers };
  }
}
