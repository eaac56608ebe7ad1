import { inject, Service } from '@angular/core';
import { type Params, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore, type MtcUserStatus } from '#app/core/state/app.store';
import { PlayService } from '#app/game/engine/play.service';
import { routePaths } from '#app/shell/routes/route-paths';
import { checkDone, FinishedCheckService, warmupDone } from './finished-check.service';
import { MtcNamespaceApi } from './mtc-namespace.api';

/** One step of the guided check: what the guide says, and on which page. */
interface MtcStage {
  /** The steps count from 1 to 5. */
  id: number;
  /** The path of the page. It may have a query parameter of its own, though no step's has one yet. */
  url: string;
  urlQuery: 'mtcstage';
  urlQueryVal: number;
  /** What the guide says. Each text is the last part of a key that begins with `mtcGuide`. */
  dialogs: readonly { text: string }[];
  buttons: readonly { text: string; icon?: string; class?: string }[];
  /** Whether the step waits for the end of the game that its page starts. */
  waitGameToEnd: boolean;
  hide: boolean;
  /** Leaves the step's number out of the address. No step sets it yet. */
  ignoreQuery?: boolean;
}

const { playMtc, playSoundcheck, homeSoundcheck } = routePaths.student.mtc;
const gameHome = '/school/student/game/home/';
/** Without a connection the call is repeated three times, five seconds apart. */
const patienceMs = 20_000;

/** Leads a pupil through the multiplication check: a story, a warm-up of 3 questions, the check of 25, and thanks. */
@Service()
export class MtcService {
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);
  private readonly mtcApi = inject(MtcNamespaceApi);
  private readonly finishedCheck = inject(FinishedCheckService);

  readonly mtcStages: MtcStage[] = [
    stage(1, playMtc, ['stage1Bubble1', 'stage1Bubble2'], ['stage1Btn1', 'stage1Btn2']),
    stage(2, playMtc, ['stage2Bubble1', 'stage2Bubble3'], ['stage2Btn1', 'stage2Btn2']),
    stage(3, playMtc, ['stage3Bubble1', 'stage3Bubble2'], 'stage3Btn'),
    stage(4, `${playMtc}/1`, ['stage4Bubble1', 'stage4Bubble2', 'stage4Bubble3'], 'stage4Btn2', true),
    stage(5, `${playMtc}/2`, ['stage5Bubble1', 'stage5Bubble2'], ['stage5Btn1', 'stage5Btn2'], true),
  ];
  /** Emits when a step that was hidden is shown. */
  readonly stageRevealed$ = new Subject<void>();

  constructor() {
    inject(PlayService).mtcGameEnded$.subscribe(() => this.showCurrentStage());
  }

  async next(step: MtcStage): Promise<void> {
    const next = this.mtcStages[this.mtcStages.findIndex(({ id }) => id === step.id) + 1];
    if (!next) {
      await this.router.navigateByUrl(gameHome);
      return;
    }
    if (next.waitGameToEnd) next.hide = true;
    await this.router.navigate([next.url.split('?')[0]], {
      queryParams: this.getStageParams(next),
      queryParamsHandling: 'merge',
    });
  }

  /** Shows the step that the address names, or the first one when it names none. */
  showCurrentStage(): void {
    const named: string | undefined = this.router.parseUrl(this.router.url).queryParams['mtcstage'];
    const id = named === undefined ? 1 : Number(named);
    const step = this.mtcStages.find((candidate) => candidate.id === id);
    if (!step) return;
    step.hide = false;
    this.stageRevealed$.next();
  }

  getStageParams({ url, urlQuery, urlQueryVal, ignoreQuery }: MtcStage): Params {
    const own = Object.fromEntries(new URLSearchParams(url.split('?')[1]));
    return ignoreQuery ? own : { ...own, [urlQuery]: urlQueryVal };
  }

  updateStage(value?: number | null): MtcStage | undefined {
    return value ? this.mtcStages.find(({ urlQueryVal }) => urlQueryVal === value) : this.mtcStages[0];
  }

  /**
   * Sends a pupil who takes part in the check to its pages.
   * @param force asks the service even if it has said already how far the pupil is
   * @param waiting is aborted when the pupil has gone on to something else; an answer that comes later changes nothing
   * @returns whether the pupil was sent on
   */
  async reRouteIfActiveMtcUser(force = false, waiting?: AbortSignal): Promise<boolean> {
    if (this.store.mtcUserActive && !force) return false;
    if (!(await this.loadStatus(waiting))) return false;
    await this.noteFinishedCheck();
    if (!this.hasPendingMtcGame()) return false;
    return this.router.navigate([this.incompleteMtcGame() ? playSoundcheck : homeSoundcheck], {
      queryParams: { mtcstage: this.dueStep() },
    });
  }

  /** Whether the pupil has done the warm-up and not yet the check. */
  incompleteMtcGame(): boolean {
    return this.hasPendingMtcGame() && (this.store.mtcUserActive?.progress ?? 0) >= warmupDone;
  }

  /** The game's type as the address of the check's page names it: "1" for the warm-up, "2" for the check. */
  getGameId(): Promise<string | undefined> {
    let route = this.router.routerState.snapshot.root;
    while (route.firstChild) route = route.firstChild;
    return Promise.resolve(route.params['type']);
  }

  /** The game that is due: 1 for the warm-up, 2 for the check. Undefined for whoever takes part in no check. */
  userLastPlayedMtcType(): 1 | 2 | undefined {
    if (!this.store.mtcUserActive?.active) return undefined;
    return this.incompleteMtcGame() ? 2 : 1;
  }

  hasPendingMtcGame(): boolean {
    const status = this.store.mtcUserActive;
    return !!status?.active && status.progress < checkDone;
  }

  /**
   * Sends the pupil away from a page of the check that isn't due.
   * @returns whether the pupil was sent to another page
   */
  async rerouteToCorrectMtcType(): Promise<boolean> {
    // After a reload the service hasn't been asked yet. If it doesn't answer, there is no check to play.
    if (!this.store.mtcUserActive) await this.loadStatus().catch((failure) => console.warn('Check unknown:', failure));
    await this.noteFinishedCheck();
    if (!this.hasPendingMtcGame()) {
      await this.router.navigateByUrl(this.store.isStudent ? gameHome : routePaths.teacher.root, { replaceUrl: true });
      return true;
    }
    const type = await this.getGameId();
    const dueStep = this.dueStep();
    const named = Number(this.router.parseUrl(this.router.url).queryParams['mtcstage']);
    // An address without a type starts no game. The steps after the third, which wait for the end of one, would then
    // never appear.
    const fits = type ? Number(type) === this.userLastPlayedMtcType() : named === dueStep || !(named > 3);
    if (fits) return false;
    // The pupil goes to the guide and not into the game, for the check can be taken only once and begins on the pupil's
    // word.
    await this.router.navigateByUrl(`${playMtc}?mtcstage=${dueStep}`, { replaceUrl: true });
    return true;
  }

  /** The step at which the guide goes on: the one after the warm-up, or 0 for its beginning. */
  private dueStep(): number {
    return this.incompleteMtcGame() ? 4 : 0;
  }

  /** Takes into account a check that was finished in another tab, or whose result the service doesn't have yet. */
  private async noteFinishedCheck(): Promise<void> {
    if (!this.hasPendingMtcGame() || !(await this.finishedCheck.hasCompletedMtc(Number(this.store.user?.id)))) return;
    const status = this.store.mtcUserActive;
    if (status) this.store.mtcUserActive = { ...status, progress: checkDone };
  }

  private async loadStatus(waiting?: AbortSignal): Promise<MtcUserStatus | null> {
    const { user, org, isStudent, isFamily, isTutor, offline } = this.store;
    if (!user || !org || !isStudent || isFamily || isTutor || offline) return null;
    const asked = answerOf(this.mtcApi.activeUser(user.id, org.id));
    const told = await withTimeout(asked, 'state of the check', patienceMs);
    const status = await this.finishedCheck.withWarmup(user.id, told);
    if (!this.store.isStillHere(user.id) || waiting?.aborted) return null;
    return (this.store.mtcUserActive = status);
  }
}

/**
 * Makes one step.
 * @param buttons one name alone, not in a list, is the button that starts a game
 */
function stage(
  id: number,
  url: string,
  dialogs: readonly string[],
  buttons: readonly string[] | string,
  waitGameToEnd = false,
): MtcStage {
  return {
    id,
    url,
    urlQuery: 'mtcstage',
    urlQueryVal: id,
    dialogs: dialogs.map((text) => ({ text })),
    buttons:
      typeof buttons === 'string'
        ? [{ text: buttons, icon: 'guitar-electric', class: 'stamp' }]
        : buttons.map((text) => ({ text })),
    waitGameToEnd,
    hide: waitGameToEnd,
  };
}
