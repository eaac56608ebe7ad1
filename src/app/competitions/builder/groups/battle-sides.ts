import { BattleType, type CompetitionGroup } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';

/**
 * Where the sides of a battle come from: maths classes, pastoral classes, year groups, the whole school, or groups made
 * by hand.
 */
type Source = 'maths' | 'pastoral' | 'year' | 'school' | 'custom';
/** Whom a chosen group plays against: other groups, the boys or girls within itself, or the teachers. */
type Rivalry = 'groups' | 'gender' | 'teachers';

export const battleKinds: Record<BattleType, { source: Source; rivalry: Rivalry }> = {
  [BattleType.MATHS]: { source: 'maths', rivalry: 'groups' },
  [BattleType.PASTORAL]: { source: 'pastoral', rivalry: 'groups' },
  [BattleType.YEARGROUP]: { source: 'year', rivalry: 'groups' },
  [BattleType.GENDERMATHS]: { source: 'maths', rivalry: 'gender' },
  [BattleType.GENDERPASTORAL]: { source: 'pastoral', rivalry: 'gender' },
  [BattleType.GENDERYEARGROUP]: { source: 'year', rivalry: 'gender' },
  [BattleType.GENDERWHOLESCHOOL]: { source: 'school', rivalry: 'gender' },
  [BattleType.TEACHERWHOLESCHOOL]: { source: 'school', rivalry: 'teachers' },
  [BattleType.TEACHERMATHS]: { source: 'maths', rivalry: 'teachers' },
  [BattleType.TEACHERPASTORAL]: { source: 'pastoral', rivalry: 'teachers' },
  [BattleType.TEACHERYEARGROUP]: { source: 'year', rivalry: 'teachers' },
  [BattleType.CUSTOM]: { source: 'custom', rivalry: 'groups' },
};

const typesWith = (rivalry: Rivalry): readonly number[] =>
  Object.values(BattleType).filter((type) => battleKinds[type].rivalry === rivalry);
/** The types of battle in which boys play against girls. */
export const genderKinds = typesWith('gender');
export const teacherKinds = typesWith('teachers');

/**
 * Tells the classes, year groups and custom groups apart, both as sides and as counts of members. A side of teachers or
 * of all pupils has no key.
 */
export function keyOf({
  bandId,
  yeargroup,
  customGroupId,
}: Pick<CompetitionGroup, 'bandId' | 'yeargroup' | 'customGroupId'>): string | undefined {
  if (bandId) return `class ${bandId}`;
  return yeargroup || (customGroupId ? `custom ${customGroupId}` : undefined);
}

/** A battle of the whole school has two sides that nobody chooses. For other types this is undefined. */
export function fixedSides(type: BattleType): CompetitionGroup[] | undefined {
  return battleKinds[type].source === 'school' ? withSide([], { roleId: RoleId.Student }, type) : undefined;
}

export function withSide(
  sides: readonly CompetitionGroup[],
  side: CompetitionGroup,
  type: BattleType,
): CompetitionGroup[] {
  const { rivalry } = battleKinds[type];
  if (rivalry === 'gender') return (['m', 'f'] as const).map((gender) => ({ ...side, gender }));
  return rivalry === 'teachers' ? [side, { roleId: RoleId.Teacher }] : [...sides, side];
}

export function withoutSide(sides: readonly CompetitionGroup[], side: CompetitionGroup): CompetitionGroup[] {
  return sides.filter((other) => !other.gender && keyOf(other) !== keyOf(side));
}

/** Key of the text that tells the teacher to choose more sides. */
export const getGroupsTooltip = (type: BattleType): string =>
  battleKinds[type].rivalry === 'teachers' ? 'competition.groupsTooltipTeacher' : 'competition.groupsTooltip';
