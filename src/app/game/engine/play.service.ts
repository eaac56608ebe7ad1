import { Service } from '@angular/core';
import { BehaviorSubject, type Observable, Subject } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { LiveGameType, LivePlayer } from '#app/game/engine/live/live-player';
import type { Question } from '#app/game/engine/questions/question';
import type { RunningGame, StageRecord } from '#app/game/engine/running/running-game';

const missing = (): never => {
  throw new Error('not built yet');
};

/** The engine of one game: hands out running games and saves what they bring. */
@Service()
export class PlayService {
  /** Emits after each successful upload of a game just played. */
  readonly gameSaved$ = new Subject<true>();
  /** True once the pupil has topped a Festival table with at least one other player. */
  readonly wonFestiveGame$ = new BehaviorSubject<boolean | null>(null);

  /** A timed game: Garage, Gig, Studio, Festival, Arena, Vorl Slam, and the spectator's view of one. */
  setupGame(_settings: GameModeSettings): RunningGame {
    return missing();
  }
  setupSoundcheck(_settings: GameModeSettings): RunningGame {
    return missing();
  }
  setupJammin(_settings: GameModeSettings): RunningGame {
    return missing();
  }
  gotoNextStage(_stage$?: BehaviorSubject<StageRecord>, _stages?: StageRecord[]): void {
    missing();
  }
  /** The gig's configuration; null when none can be had. */
  defaultBaseline(): Promise<Partial<GameModeSettings> | null> {
    return missing();
  }
  generatePreQuestions(_settings: GameModeSettings): Question[] {
    return missing();
  }
  startMusicIfNeeded(): void {
    missing();
  }
  stopMusic<T>(_value: T): Observable<T> {
    return missing();
  }
  subscribeStageChange(_stage$: BehaviorSubject<StageRecord>, _gameLength: number): void {
    missing();
  }
  vibrate(_milliseconds: number): void {
    missing();
  }
  extractYearMonthDayDate(): void {
    missing();
  }
  initOfflinePendingSaves(): void {
    missing();
  }
  getGameKey(_type: LiveGameType, _timestamp: number, _bandId?: number | null): string {
    return missing();
  }
  joinStage(_type: LiveGameType, _timestamp: number, _bandId?: number | null, _spectate = false): void {
    missing();
  }
  leaveStage(_type: LiveGameType, _timestamp: number, _userId?: number, _bandId?: number | null): void {
    missing();
  }
  unsubscribeStage(_type: LiveGameType, _timestamp: number, _bandId?: number | null): void {
    missing();
  }
  getStageUsers(
    _type: LiveGameType,
    _timestamp: number,
    _bandId?: number | null,
  ): { valueChanges(): Observable<LivePlayer[]> } {
    return missing();
  }
}
