import type { AppStore } from '#app/core/state/app.store';
import type { ArenaBand } from '#app/play/modes/live/stages/live-stage';

export const defaultArenaTables: readonly number[] = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

/**
 * The tables of an Arena game. Pupils play those of the class that they race; adults, and everybody in the whole
 * school's games, play their own.
 */
export function arenaTables(
  { isStudent, user, userStats }: Pick<AppStore, 'isStudent' | 'user' | 'userStats'>,
  band: ArenaBand | null,
): number[] {
  const own = user?.activeTables;
  const choices = band && (isStudent || !own) ? [band.tables] : [own, userStats.scheduledTables];
  return [...(choices.find((tables) => tables?.length) ?? defaultArenaTables)];
}
