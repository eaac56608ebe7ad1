import { inject, Service } from '@angular/core';
import { type BehaviorSubject, type Observable, Subject, type Subscription } from 'rxjs';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { AppStore } from '#app/core/state/app.store';
import { GigApi } from '#app/game/stats/gig.api';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { VoiceLog } from '#app/game/voice/listening/voice-log';
import { GameMusicService } from './audio/game-music.service';
import type { GameModeSettings } from './catalogue/game-mode-settings';
import { ClientWorldService } from './client-world.service';
import { arenaRoom, type LiveGameType, type LivePlayer } from './live/live-player';
import { VaultlineService } from './live/vaultline.service';
import type { Question } from './questions/question';
import { ClassicRun } from './running/classic-run';
import { JammingRun } from './running/jamming-run';
import type { AnswerRecord, RunningGame, StageRecord } from './running/running-game';
import { SoundcheckRun } from './running/soundcheck-run';
import { gotoNextStage } from './running/stages';
import { AppReviewService } from './saving/app-review.service';
import { ChallengeSavingService } from './saving/challenge-saving.service';
import { GameSavingService } from './saving/game-saving.service';
import { PendingGamesService } from './saving/pending-games.service';
import { PracticeGoalsService } from './saving/practice-goals';
import { VibrationService } from './vibration.service';

/**
 * What the rest of the client uses of the game engine: it sets games up, and saves and reports them. `running/` holds
 * the rules of a game, `questions/` what it asks, `saving/` what happens when it ends.
 */
@Service()
export class PlayService {
  private readonly store = inject(AppStore);
  private readonly world = inject(ClientWorldService);
  private readonly music = inject(GameMusicService);
  private readonly speech = inject(VoiceListenerService);
  private readonly vibration = inject(VibrationService);
  private readonly vaultline = inject(VaultlineService);
  private readonly saving = inject(GameSavingService);
  private readonly challenges = inject(ChallengeSavingService);
  private readonly practice = inject(PracticeGoalsService);
  private readonly gigApi = inject(GigApi);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly review = inject(AppReviewService);

  /** Emits after each successful upload of a game just played. */
  readonly gameSaved$ = this.saving.gameSaved$;
  readonly mtcGameEnded$ = this.saving.mtcGameEnded$;
  /** True once the pupil has been first in a Festival with at least one other player. */
  readonly wonFestiveGame$ = this.review.wonFestiveGame$;

  constructor() {
    // Once it is made, this service sends the games that waited for a connection.
    inject(PendingGamesService);
  }

  /** A game against one clock: Garage, Gig, Studio, Festival, Arena, Vorl Slam, or somebody else's that is watched. */
  setupGame(settings: GameModeSettings): RunningGame {
    this.prepare(settings);
    this.speech.voiceAnswers = [];
    const game = new ClassicRun(settings, this.world);
    game.music$ = this.music.classic(game.stage$, settings);
    return game;
  }

  setupSoundcheck(settings: GameModeSettings): RunningGame {
    this.prepare(settings);
    const game = new SoundcheckRun(settings, this.world);
    const { enableQuestionReader, enableTextToSpeech } = this.store.settings;
    const microphone = !!enableTextToSpeech && this.speech.mayListen;
    game.music$ = this.music.questions(game.stage$, !!enableQuestionReader, microphone);
    return game;
  }

  setupJammin(settings: GameModeSettings): RunningGame {
    this.prepare(settings);
    const game = new JammingRun(settings, this.world);
    game.music$ = this.music.questions(game.stage$);
    return game;
  }

  /** The levels and the length of a gig; null when the service gives none and the device keeps none. */
  async defaultBaseline(): Promise<Partial<GameModeSettings> | null> {
    const text = await this.gigApi.gigGameConfig();
    return text ? (JSON.parse(text) as Partial<GameModeSettings>) : null;
  }

  /** Sends the score of a finished Vorl Slam once more, after the first attempt failed. */
  saveVorlslamAgain(history: AnswerRecord[], settings: GameModeSettings, reply$?: Subject<unknown>): void {
    void this.challenges.save(history, settings, reply$, true);
  }

  startMusicIfNeeded(): void {
    this.music.startMusicIfNeeded();
  }

  stopMusic(): void {
    this.music.stop();
  }

  subscribeStageChange(stage$: BehaviorSubject<StageRecord>, gameLength: number): Subscription {
    return this.music.subscribeStageChange(stage$, gameLength);
  }

  extractYearMonthDayDate(): void {
    this.practice.extractYearMonthDayDate();
  }

  /** Sends games and learners' settings that were kept on the device while there was no connection. */
  initOfflinePendingSaves(): void {
    const userId = this.store.user?.id;
    if (userId) this.offlineGames.savePendingGames(userId, this.store).subscribe();
    this.practice.savePendingSettings().catch((failure) => console.warn('Practice settings still wait', failure));
  }

  /**
   * The name by which the server knows a live game: its start, in the Arena with the class or organisation before it.
   */
  getGameKey(type: LiveGameType, timestamp: number, bandId?: number | null): string {
    return type === 'f' ? String(timestamp) : `${arenaRoom(this.store, bandId)}_${timestamp}`;
  }

  joinStage(type: LiveGameType, timestamp: number, bandId?: number | null, spectate = false): void {
    this.vaultline.join(type, this.getGameKey(type, timestamp, bandId), spectate);
  }

  leaveStage(type: LiveGameType, timestamp: number, bandId?: number | null): void {
    this.vaultline.leave(type, this.getGameKey(type, timestamp, bandId));
  }

  unsubscribeStage(type: LiveGameType, timestamp: number, bandId?: number | null): void {
    this.vaultline.unsubscribeList(type, this.getGameKey(type, timestamp, bandId));
  }

  getStageUsers(
    type: LiveGameType,
    timestamp: number,
    bandId?: number | null,
  ): { valueChanges(): Observable<LivePlayer[]> } {
    return { valueChanges: () => this.vaultline.list(type, this.getGameKey(type, timestamp, bandId)) };
  }

  private prepare({ timestamp }: GameModeSettings): void {
    this.review.gameBegins();
    this.speech.log = new VoiceLog();
    this.speech.log.gameCreatedAt = timestamp;
    this.speech.micClicked$ = new Subject();
    this.speech.speakerClicked$ = new Subject();
    this.speech.toggleSpeaker(false);
  }

  // No screen asks for what follows yet

  gotoNextStage(stage$?: BehaviorSubject<StageRecord>, stages?: StageRecord[]): void {
    gotoNextStage(stage$, stages);
  }

  generatePreQuestions(settings: GameModeSettings): Question[] {
    return this.world.questions.generatePreQuestions(settings);
  }

  vibrate(milliseconds: number): void {
    this.vibration.vibrate(milliseconds);
  }
}
