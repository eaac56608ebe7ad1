import type {
  CompetitionGroupScore,
  CompetitionUserScore,
  ScorePage,
} from '#app/core/net/endpoints/competition/competition-records';

export type UserScores = ScorePage<CompetitionUserScore>;
export type GroupScores = ScorePage<CompetitionGroupScore>;

interface CertificateCounts {
  playerLeaderboard: number;
  groupLeaderboard: number;
  /** Counts the places on both leaderboards, and those of the players within each group. */
  allCertificates: number;
}

const hasScored = (row: { total: number }) => !!Number(row.total);

/**
 * The best three of those who have scored. Rows with equal values stay in the service's order; only in the award
 * ceremony do they share a place.
 */
export function getPodium<Row extends { total: number }>(rows: readonly Row[], key: keyof Row = 'total'): Row[] {
  return rows
    .filter(hasScored)
    .sort((one, other) => Number(other[key]) - Number(one[key]))
    .slice(0, 3);
}

/** A podium of players for each group, in the order in which the groups first appear. */
export function getUserGroupPodiums(rows: readonly CompetitionUserScore[]): CompetitionUserScore[][] {
  const groupIds = new Set(rows.filter(hasScored).map((row) => row.groupId));
  return [...groupIds].map((groupId) => getPodium(rows.filter((row) => row.groupId === groupId)));
}

export function getCertificateCounts(users: UserScores, groups: GroupScores): CertificateCounts {
  const playerLeaderboard = getPodium(users.results).length;
  const groupLeaderboard = getPodium(groups.results).length;
  const withinGroups = getUserGroupPodiums(users.results).flat().length;
  return { playerLeaderboard, groupLeaderboard, allCertificates: playerLeaderboard + groupLeaderboard + withinGroups };
}
