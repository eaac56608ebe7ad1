import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { GigLevel } from '#app/game/engine/questions/question';

/**
 * The ladder of levels that a pupil climbs with automatic tables. It is cut into blocks, one for each table; the
 * levels of the gig describe them. Without a list, the signed-in pupil's own are meant.
 */
@Service()
export class AutoScheduleService {
  private readonly store = inject(AppStore);

  /** Tells the screens where on the ladder the pupil stands. */
  updateAtmProps(levels = this.gigLevels()): void {
    const schedule = this.store.user?.autoSchedule;
    const level = schedule?.currentLevel;
    if (!level) return;
    this.store.atmTable = this.getAtmLevelTable(level, levels);
    this.store.atmTableLevel = this.getTableLevel(level, levels);
    if (this.store.atmTable) this.store.atmMaxTableLevel = this.getTotalTableLevels(this.store.atmTable, levels);
    this.store.maxAtmLevel = schedule.levels ? (JSON.parse(schedule.levels) as unknown[]).length : 0;
  }

  /** The block of a level; below the first block, the first. */
  getGigLevel(level: number, levels = this.gigLevels()): GigLevel | undefined {
    return levels.findLast(({ fail_bounce_level: first = 0 }) => first <= level) ?? levels[0];
  }

  getAtmLevelTable(level: number, levels = this.gigLevels()): number | null {
    return this.getGigLevel(level, levels)?.rightTables[0] ?? null;
  }

  /** The first level of the block. */
  getJumpFailLevel(level: number, levels = this.gigLevels()): number {
    return this.getGigLevel(level, levels)?.fail_bounce_level ?? 0;
  }

  /** The place within the block, from 1. */
  getTableLevel(level: number, levels = this.gigLevels()): number {
    return level - this.getJumpFailLevel(level, levels) + 1;
  }

  /** How many levels the table's block has. */
  getTotalTableLevels(table: number, levels = this.gigLevels()): number {
    const index = levels.findIndex(({ rightTables }) => rightTables[0] === table);
    if (index < 0) return 0;
    const end = levels[index + 1]?.fail_bounce_level ?? levels[index].succ_bounce_level ?? 0;
    return end - (levels[index].fail_bounce_level ?? 0);
  }

  /** How many answers a gig has. */
  gigAnswerLimit(gig: { levels?: readonly Pick<GigLevel, 'questionCount'>[] | null }): number {
    return (gig.levels ?? []).reduce((sum, { questionCount }) => sum + questionCount, 0);
  }

  private gigLevels(): readonly GigLevel[] {
    return this.store.user?.autoSchedule?.gig?.settings?.levels ?? [];
  }

  // No screen asks for what follows yet

  getGigLevelByTable(table: number, levels = this.gigLevels()): GigLevel | undefined {
    return levels.find(({ rightTables }) => rightTables[0] === table);
  }
}
