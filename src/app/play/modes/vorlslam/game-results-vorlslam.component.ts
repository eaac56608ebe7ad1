/*
 * Works out what the panel shows of a challenge: the outcome for the signed-in user, the message
 * for it, the opponent's name and the two sides. The form of names is asked for once, at creation,
 * and ends up in the `nameFormat` signal. `result` joins it with the `vorlslam` input and leaves
 * the decision about winning to `outcomeFor`. It stays null until the form of names is known,
 * which an answer, an empty end, an error or the time limit brings about.
 */
import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, defaultIfEmpty, map, of, timeout } from 'rxjs';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { outcomeFor, type VorlslamChallenge, type VorlslamRestriction } from './vorlslam-challenge';

/**
 * The keys are the outcomes that `outcomeFor` can return, so a new outcome needs an entry here.
 */
const messages = {
  pending: { title: 'PLAY.gameResults.vorlslamPendingTitle', text: 'PLAY.gameResults.vorlslamPendingDesc' },
  win: { title: 'PLAY.gameResults.vorlslamWinTitle', text: 'PLAY.gameResults.vorlslamWinDesc' },
  draw: { title: 'PLAY.gameResults.vorlslamDrawTitle', text: 'PLAY.gameResults.vorlslamDrawDesc' },
  defeat: { title: 'PLAY.gameResults.vorlslamDefeatTitle', text: 'PLAY.gameResults.vorlslamDefeatDesc' },
};

/** How long the result waits for the school's rule on names. */
const patienceMs = 4000;

/** Shows how one challenge stands: challenger against challengee. */
@Component({
  selector: 'qlv-game-results-vorlslam',
  imports: [AvatarComponent, LoadingComponent, TranslateHtmlPipe, TranslatePipe],
  templateUrl: './game-results-vorlslam.component.html',
  styleUrl: './game-results-vorlslam.component.scss',
})
export class GameResultsVorlslamComponent {
  private readonly store = inject(AppStore);
  private readonly names = inject(NameFormatterService);

  readonly vorlslam = input.required<VorlslamChallenge>();

  /**
   * Undefined until the first value arrives. The ids are read while the component is created, with
   * 0 for a missing one, and a later change of user doesn't ask again. A missing or empty `name`
   * counts as the public form.
   */
  private readonly nameFormat = toSignal(
    inject(GameApi)
      .vorlslamOrgRestriction<VorlslamRestriction | null>(this.store.user?.id ?? 0, this.store.org?.id ?? 0)
      .pipe(
        timeout(patienceMs),
        // Without a connection, the call ends without an answer.
        defaultIfEmpty(null),
        map((restriction) => restriction?.name || NameDisplayFormat.Vorl),
        catchError((reason) => {
          // The names stay the public ones, which may always be shown.
          console.warn('The form of names is unknown', reason);
          // Takes the place of the failed stream, also after a timeout. Without it, reading the
          // signal would throw the error.
          return of(NameDisplayFormat.Vorl);
        }),
      ),
  );

  /**
   * The phone view goes first: it gets 120 even in a mobile build.
   */
  protected readonly avatarSize = computed(() => {
    const { isPhoneView, isMobileBuild } = this.store;
    return isPhoneView ? 120 : isMobileBuild ? 160 : 200;
  });

  protected readonly result = computed(() => {
    const [challenge, format] = [this.vorlslam(), this.nameFormat()];
    if (!format) return null;
    // The ids of the challenge are strings, so the user's is turned into one: 7 matches "7".
    // Whoever isn't the challenger sees the result from the challengee's side.
    const isChallenger = challenge.challenger_id === String(this.store.user?.id);
    const { outcome, challengerLeads, challengeeLeads } = outcomeFor(isChallenger, challenge);
    const name = this.names.getOpponentName(format as NameDisplayFormat, isChallenger, challenge);
    return {
      outcome,
      message: messages[outcome],
      // These blanks keep the name on one line.
      name: name.replaceAll(' ', '\u00a0'),
      sides: [
        { ...challenge.challenger, leads: challengerLeads, unknown: '' },
        { ...challenge.challengee, leads: challengeeLeads, unknown: '?' },
      ],
    };
  });
}
