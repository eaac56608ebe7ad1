import { inject, Service } from '@angular/core';
import { type GameSlug, slugOf, slugOfGame } from '#app/core/config/game-mode-names';
import { TimeService } from '#app/core/display/time.service';
import { AppStore } from '#app/core/state/app.store';
import { gulfCountries } from '#app/core/state/codes';
import { arenaRoom } from '#app/game/engine/live/live-player';
import type { GameModeOverrides, GameModeSettings, JoinedStage, StageEntry } from './game-mode-settings';
import { gameModes } from './game-modes';

const standardLength = 60;
const altoArena = 'alto_arena.svg';
const altoArenaGulf = 'alto_arena2.svg';

/** The catalogue of the game modes; builds the settings of one game for the signed-in user. */
@Service()
export class GameMakerService {
  private readonly store = inject(AppStore);
  private readonly time = inject(TimeService);

  private readonly arenaStages = stages(this.store.appInfo.arenaStageNames, [
    altoArena,
    'vibe_arena.svg',
    'pop_arena.svg',
    'groove_arena.svg',
  ]);
  private readonly festivalStages = stages(this.store.appInfo.festivalStageNames, [
    'stage1.svg',
    'stage2.svg',
    'stage3.svg',
    'stage4.svg',
  ]);

  newGames(overrides?: GameModeOverrides | null): GameModeSettings[] {
    const { appInfo, settings } = this.store;
    const context = {
      titles: appInfo.gameTitles,
      length: appInfo.gameLength ?? standardLength,
      garageTime: settings?.garageTime,
      secondEdition: appInfo.id === 'mrw',
      arenaStages: this.getArenaStages(),
      festivalStages: this.festivalStages,
    };
    return gameModes(context, overrides);
  }

  /** Undefined for a word that names no mode. */
  defaultGameModeSettings(slug: string, overrides?: GameModeOverrides | null): GameModeSettings | undefined {
    return this.newGames(overrides).find((mode) => mode.slug === slugOf(slug));
  }

  /** Every slug has its settings; for any other word there may be none. */
  createSoloGame(slug: GameSlug, overrides?: GameModeOverrides | null): GameModeSettings;
  createSoloGame(slug: string, overrides?: GameModeOverrides | null): GameModeSettings | undefined;
  createSoloGame(slug: string, overrides?: GameModeOverrides | null): GameModeSettings | undefined {
    return this.createMultiplayerGame(slug, null, overrides);
  }

  /** @param stage the live stage that the pupil has joined */
  createMultiplayerGame(
    slug: GameSlug,
    stage?: JoinedStage | null,
    overrides?: GameModeOverrides | null,
  ): GameModeSettings;
  createMultiplayerGame(
    slug: string,
    stage?: JoinedStage | null,
    overrides?: GameModeOverrides | null,
  ): GameModeSettings | undefined;
  createMultiplayerGame(
    slug: string,
    stage?: JoinedStage | null,
    overrides?: GameModeOverrides | null,
  ): GameModeSettings | undefined {
    const mode = this.defaultGameModeSettings(slug, overrides);
    return mode && this.additionalActualSettings(mode, stage, overrides);
  }

  createActualGame(slug: string): GameModeSettings | undefined {
    return this.createMultiplayerGame(slug);
  }

  /**
   * Completes a mode's settings from the catalogue with what belongs to one game: time, player, pictures, overrides.
   */
  additionalActualSettings(
    mode: GameModeSettings,
    stage?: JoinedStage | null,
    overrides?: GameModeOverrides | null,
  ): GameModeSettings {
    mode.img = mode.imgDir && `${mode.imgDir}.jpg`;
    mode.imgThumb = mode.imgDir && `${mode.imgDir}-xs.jpg`;
    mode.userid = this.store.user?.id ?? 0;
    mode.seed = mode.timestamp = this.time.correctedTime;
    mode.roomId = 0;
    if (overrides) this.applyOverrides(mode, overrides);
    if (mode.slug === 'garage' || (mode.slug === 'arena' && stage?.timestamp)) {
      mode.atmLevel = overrides?.atmLevel || null;
    }
    if (stage?.timestamp && (mode.slug === 'arena' || mode.slug === 'festival')) this.enterStage(mode, stage);
    return mode;
  }

  /** In the Gulf states the first arena is drawn differently. */
  getArenaStages(): StageEntry[] {
    const country = this.store.org?.country;
    const alto = this.arenaStages.find(({ img }) => img === altoArena || img === altoArenaGulf);
    if (country && alto) alto.img = gulfCountries.includes(country) ? altoArenaGulf : altoArena;
    return this.arenaStages;
  }

  private applyOverrides(mode: GameModeSettings, overrides: GameModeOverrides): void {
    // Only a game that carries a ratio gets its questions in advance, so an absent ratio must stay absent.
    if ('multiplicationRatio' in overrides || 'divisionRatio' in overrides) {
      mode.multiplicationRatio = overrides.multiplicationRatio;
      mode.divisionRatio = overrides.divisionRatio;
    }
    if (overrides.weakestFacts?.length) mode.weakestFacts = overrides.weakestFacts;
    if (overrides.weakRatio || overrides.weakAmount) this.setWeakestTables(mode, overrides);
    if (overrides.voiceInput) mode.voiceInput = true;
    const { leftTables, rightTables, direction, internalRatio, autoSchedule } = overrides;
    const { isMtcGame, mtcGameType, changeDetectorRef, spectate } = overrides;
    Object.assign(mode, { leftTables, rightTables, direction, internalRatio, autoSchedule });
    Object.assign(mode, { isMtcGame, mtcGameType, changeDetectorRef, spectate });
  }

  private setWeakestTables(mode: GameModeSettings, overrides: GameModeOverrides): void {
    const { weakestLeftTables, weakestRightTables, weakRatio, weakAmount, pairedIndexTables } = overrides;
    const { multiplicationRatio, divisionRatio, direction, shuffleQuestions } = overrides;
    Object.assign(mode, { weakestLeftTables, weakestRightTables, weakRatio, weakAmount, pairedIndexTables });
    Object.assign(mode, { multiplicationRatio, divisionRatio, direction, shuffleQuestions });
  }

  /** The live path names the game type, in the Arena the room, the start of the stage and the player. */
  private enterStage(mode: GameModeSettings, stage: JoinedStage): void {
    mode.spectate = stage.spectate;
    if (mode.slug === 'festival') {
      mode.liveScorePath = `g/f/${stage.timestamp}/${mode.userid}`;
      return;
    }
    const room = arenaRoom(this.store, stage.band$?.value?.id);
    mode.roomId = room;
    mode.liveScorePath = `g/a/${room}/${stage.timestamp}/${mode.userid}`;
  }

  // No screen asks for what follows yet

  /** Finds the mode by the letter that a saved game's name begins with. */
  matchGameId(code: string): GameModeSettings | undefined {
    const slug = slugOfGame(code);
    return slug && this.defaultGameModeSettings(slug);
  }
}

const stages = (names: readonly string[], pictures: readonly string[]): StageEntry[] =>
  pictures.map((img, index) => ({ name: names[index], img, svg: true }));
