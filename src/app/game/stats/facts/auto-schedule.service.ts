import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { GigLevel } from '#app/game/engine/questions/question';

/**
 * Finds places on the ladder of levels that a pupil climbs with automatic tables. The ladder consists of blocks, one
 * for each table, which the levels of the gig describe. Without a list of these, the signed-in pupil's own are used.
 */
@Service()
export class AutoScheduleService {
  private readonly store = inject(AppStore);

  /** Puts the pupil's place on the ladder into the store, from which the screens take it. */
  updateAtmProps(levels = this.gigLevels()): void {
    const level = this.store.user?.autoSchedule?.currentLevel;
    if (level) this.store.atmTable = this.getAtmLevelTable(level, levels);
  }

  /** The block to which a level belongs. For a level below the first block it is the first one. */
  getGigLevel(level: number, levels = this.gigLevels()): GigLevel | undefined {
    return levels.findLast(({ fail_bounce_level: first = 0 }) => first <= level) ?? levels[0];
  }

  getAtmLevelTable(level: number, levels = this.gigLevels()): number | null {
    return this.getGigLevel(level, levels)?.rightTables[0] ?? null;
  }

  /** How many questions a gig has in all its levels. */
  gigAnswerLimit(gig: { levels?: readonly Pick<GigLevel, 'questionCount'>[] | null }): number {
    return (gig.levels ?? []).reduce((sum, { questionCount }) => sum + questionCount, 0);
  }

  private gigLevels(): readonly GigLevel[] {
    return this.store.user?.autoSchedule?.gig?.settings?.levels ?? [];
  }

  // No screen asks for what follows yet

  /** The first level of the block to which a level belongs. */
  getJumpFailLevel(level: number, levels = this.gigLevels()): number {
    return this.getGigLevel(level, levels)?.fail_bounce_level ?? 0;
  }

  /** The place of a level within its block, counted from 1. */
  getTableLevel(level: number, levels = this.gigLevels()): number {
    return level - this.getJumpFailLevel(level, levels) + 1;
  }

  /** How many levels the block of a table has. */
  getTotalTableLevels(table: number, levels = this.gigLevels()): number {
    const index = levels.findIndex(({ rightTables }) => rightTables[0] === table);
    if (index < 0) return 0;
    const end = levels[index + 1]?.fail_bounce_level ?? levels[index].succ_bounce_level ?? 0;
    return end - (levels[index].fail_bounce_level ?? 0);
  }

  getGigLevelByTable(table: number, levels = this.gigLevels()): GigLevel | undefined {
    return levels.find(({ rightTables }) => rightTables[0] === table);
  }
}
