import { Service } from '@angular/core';
import type { GameModeOverrides, GameModeSettings, JoinedStage, StageEntry } from './game-mode-settings';

const missing = (): never => {
  throw new Error('not built yet');
};

/** The catalogue of the game modes; builds the settings of one game. */
@Service()
export class GameMakerService {
  createSoloGame(_slug: string, _overrides?: GameModeOverrides | null): GameModeSettings | undefined {
    return missing();
  }
  createMultiplayerGame(
    _slug: string,
    _stage?: JoinedStage | null,
    _overrides?: GameModeOverrides | null,
  ): GameModeSettings | undefined {
    return missing();
  }
  createActualGame(_slug: string): GameModeSettings | undefined {
    return missing();
  }
  matchGameId(_code: string): GameModeSettings | undefined {
    return missing();
  }
  getArenaStages(): StageEntry[] {
    return missing();
  }
}
