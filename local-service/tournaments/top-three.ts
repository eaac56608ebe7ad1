/*
 * Finds the winners that an organisation can honour in an event. The scores are split into fields
 * by the chosen grouping, each field is ranked in full, and only then are the rows of other
 * organisations dropped, so that positions hold against all competitors. Ties can make a field
 * yield more than three winners.
 */
import type { CertificateGrouping, LeaderboardLevel } from '#app/core/net/endpoints/tournament/viru-records';
import { type Tournament } from '#local/tournaments/events';
import { type Score, placed, playerScores, ranking } from '#local/tournaments/scores';
import { type Org } from '#local/world/records';
import { type World } from '#local/world/world';

export interface TopThreeChoice {
  leaderboardType?: LeaderboardLevel;
  grouping?: CertificateGrouping;
  nameType?: string;
}

/**
 * Pupils or classes of a school who are among the best three of their class, school or tournament. For a trust, those
 * of all its schools.
 */
export function topThree(world: World, event: Tournament, org: Org, choice: TopThreeChoice) {
  const { leaderboardType = 'pupil', grouping = 'school', nameType } = choice;
  const isOurs = ({ orgId }: { orgId: number }) => orgId === org.id || world.orgs.get(orgId)?.trustId === org.id;
  const scores = playerScores(world, event).filter(({ total }) => total);
  // Scores with the same key compete with each other; 'competition' gives all of them 0 and so
  // makes one field.
  const fieldOf = (score: Score) => ({ class: score.bandId, school: score.orgId, competition: 0 })[grouping];

  const winners = (field: Score[]): { orgId: number; position: number; name: string; band: string | null }[] => {
    if (leaderboardType === 'pupil') {
      return placed(field, ({ total }) => total).map((row) => ({
        ...row,
        name: nameType === 'vorl' ? row.vorlname : `${row.firstName} ${row.lastName}`,
        band: row.className,
      }));
    }
    // Classes and schools are ranked by their average, ranking's default, whereas pupils go by
    // total.
    return leaderboardType === 'class'
      ? ranking(field, ({ bandId }) => bandId).map((row) => ({ ...row, name: row.className, band: row.className }))
      : ranking(field, ({ orgId }) => orgId).map((row) => ({ ...row, name: row.orgName, band: null }));
  };
  // Only fields in which the organisation has a scoring pupil are ranked, each once.
  return [...new Set(scores.filter(isOurs).map(fieldOf))]
    .flatMap((key) => winners(scores.filter((score) => fieldOf(score) === key)))
    .filter((row) => row.position <= 3 && isOurs(row))
    .map(({ name, position, band }) => ({ name, position, band }));
}
