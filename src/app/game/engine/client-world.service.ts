/*
 * Connects a running game to the services of the client, so that the game itself needs to know
 * only the GameWorld interface. Most calls are handed straight on to one service; the logic kept
 * here chooses the player's data, takes the live path apart, splits a Gig's results for storage
 * and decides when speech is turned on. User and settings are read from the store at the moment of
 * each call. A Gig is stored, timed and cleared under the same player id.
 */
import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { BaselineService } from '#app/game/stats/baseline.service';
import { GameApi } from '#app/game/stats/game.api';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { AudioService } from './audio/audio.service';
import { GameMusicService } from './audio/game-music.service';
import type { GameModeSettings } from './catalogue/game-mode-settings';
import { VaultlineService } from './live/vaultline.service';
import type { Question } from './questions/question';
import { QuestionMaker } from './questions/question-maker';
import { SoundcheckQuestionGeneratorService } from './questions/soundcheck-question-generator.service';
import type { GameWorld, VorlslamReply } from './running/game-world';
import type { AnswerRecord, GameTotals, UserResults } from './running/running-game';
import { GameSavingService } from './saving/game-saving.service';
import { GAME_RANDOM, GAME_SCHEDULER } from './time-and-chance';
import { VibrationService } from './vibration.service';

/** What a running game meets in the client: its clock, its player, sound, live scores and the saving at the end. */
@Service()
export class ClientWorldService implements GameWorld {
  private readonly store = inject(AppStore);
  private readonly soundcheckQuestionGenerator = inject(SoundcheckQuestionGeneratorService);
  private readonly audio = inject(AudioService);
  private readonly music = inject(GameMusicService);
  private readonly speech = inject(VoiceListenerService);
  private readonly vibration = inject(VibrationService);
  private readonly vaultline = inject(VaultlineService);
  private readonly gameApi = inject(GameApi);
  private readonly baseline = inject(BaselineService);
  private readonly saving = inject(GameSavingService);

  readonly scheduler = inject(GAME_SCHEDULER);
  private readonly random = inject(GAME_RANDOM);
  /**
   * Must stay below `random`, because fields are initialised in order and this one reads it at
   * once. The clock and the choice of large tables are passed as functions, so they are asked anew
   * whenever the question maker calls them.
   */
  readonly questions = new QuestionMaker({
    random: this.random,
    now: () => this.now(),
    largeTables: () => this.store.isFamily || this.store.isTutor,
  });
  /** Milliseconds. In Safari on a Mac sounds start late, so there a wrong answer is shown for longer. */
  readonly defaultIncorrectAnswerDelayMs = ['desktopSafari', 'macOSWeb'].includes(
    inject(MobileService).detailedPlatform,
  )
    ? 1250
    : 750;

  /**
   * Milliseconds by the device's clock, whereas the timestamps in the settings are seconds from
   * the TimeService.
   */
  now(): number {
    return Date.now();
  }

  /**
   * With nobody signed in, the id is 0 and the name and image are empty, so callers need no check
   * for null.
   */
  player() {
    const { user, settings, isStudent } = this.store;
    return {
      id: user?.id ?? 0,
      name: user?.vorlname ?? '',
      image: user?.image ?? '',
      isStudent,
      animatedCountdown: !!settings.animatedGameCountdown,
    };
  }

  soundcheckQuestions(count: number): Question[] {
    return this.soundcheckQuestionGenerator.generate(count);
  }

  vibrate(milliseconds: number): void {
    this.vibration.vibrate(milliseconds);
  }

  playSoundAnswer(): void {
    this.music.playSoundAnswer();
  }

  playSoundWrongAnswerV2(): void {
    this.music.playSoundWrongAnswer();
  }

  remainingTime(seconds: number): void {
    this.music.remainingTime = seconds;
  }

  /**
   * The start is logged at once, while speech waits for the given delay. Its settings are read
   * when the delay is over, not when this is called.
   */
  playStarts(afterMs: number): void {
    this.speech.log.setGameStartTime();
    this.scheduler.schedule(() => this.turnOnSpeechFeatures(), afterMs);
  }

  playEnds(): void {
    this.speech.log.setGameEndTime();
  }

  stopMusic(): void {
    this.music.stop();
  }

  /**
   * Returns without waiting for the sound to load.
   */
  loadCountdownAudio(): void {
    void this.audio.loadCountdownAudio();
  }

  /** The path holds the game's type, then the start of the stage; in the Arena the room stands between the two. */
  liveUpdate({ liveScorePath }: GameModeSettings, { correct, wrong }: GameTotals): void {
    // The names fit an Arena path: "g/a/7/1000/42" gives room 7 and start 1000. Without a path the
    // type is undefined and nothing is sent.
    const [, type, room, start] = liveScorePath?.split('/') ?? [];
    // A Festival path has no room, so the start of the stage lands in `room`: "g/f/1000/42" is
    // sent under "1000".
    if (type === 'f') this.vaultline.update(type, String(Number(room)), correct, wrong);
    // Here the key is "7_1000". The room must stay text, since a family's room such as "s-9" is no
    // number.
    if (type === 'a') this.vaultline.update(type, `${room}_${Number(start)}`, correct, wrong);
  }

  logCheat(history: readonly AnswerRecord[]): void {
    const { user } = this.store;
    // A report needs a user; without one it is dropped silently.
    if (!user) return;
    this.gameApi.logCheat(user, history).subscribe({
      // A failed report leaves only a warning in the console, so it can't disturb the game.
      error: (failure) => console.warn(`Cheat report not sent: ${errorToText(failure)}`),
    });
  }

  keepGig({ questions, currentQuestion, results }: Parameters<GameWorld['keepGig']>[0]): void {
    const { id } = this.player();
    // The history is taken out of the results and stored as an argument of its own; a missing one
    // becomes an empty list.
    const { history, ...rest } = results;
    this.baseline.storeBaselineQuestions({ questions, currentQuestion }, id);
    this.baseline.storeResultsAndHistory(rest as UserResults, history ?? [], id);
  }

  keepGigTime(seconds: number): void {
    this.baseline.storeTimeRemaining(seconds, this.player().id);
  }

  /**
   * Must use the id under which keepGig and keepGigTime stored the game, or that Gig would remain.
   */
  forgetGig(): void {
    this.baseline.clear(this.player().id);
  }

  endGame(history: AnswerRecord[], settings: GameModeSettings, totals: GameTotals, reply$?: VorlslamReply): void {
    this.saving.endGame(history, settings, totals, reply$);
  }

  resultsAppear(history: AnswerRecord[]): void {
    this.saving.resultsAppear(history);
  }

  /** Both switches also tell the music, which must not play over a voice. The reader goes off when the game ends. */
  private turnOnSpeechFeatures(): void {
    const { enableQuestionReader, enableTextToSpeech } = this.store.settings;
    // The calls below are toggles, so they run only while the speaker is off; otherwise a second
    // game could switch off what is already on.
    if (enableQuestionReader && !this.speech.speakerTurnedOn) {
      this.speech.toggleQuestionReader();
      this.speech.toggleSpeaker(true);
    }
    // The same guard against toggling twice. Even with the setting on, nothing happens unless the
    // listener says that it may listen.
    if (enableTextToSpeech && !this.speech.recordingEnabled && this.speech.mayListen) {
      this.speech.toggleTextToSpeech();
    }
  }
}
