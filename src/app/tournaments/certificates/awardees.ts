import type { CertificateNameType } from '#app/core/net/endpoints/tournament/viru-records';
import type { Awardee } from '#app/core/net/endpoints/tournament/viru2-records';
import type { RankedRow } from '#app/tournaments/data/leaderboard-records';
import { ordinal } from '#app/tournaments/data/ordinal';
import { awardPlaces } from '#app/tournaments/data/ranking';

/**
 * Gives the rows that get a certificate, with the texts that are printed on it.
 * @param adminOverride staff get certificates for the first three rows, whoever these are
 */
export function awardeesOf(
  rows: readonly RankedRow[],
  nameType: CertificateNameType,
  adminOverride: boolean,
): Awardee[] {
  return (adminOverride ? rows.slice(0, awardPlaces) : rows.filter(({ award }) => award)).map((row) => ({
    ...row,
    positionText: ordinal(row.position),
    // `name2` is the game name as the leaderboard shows it. Rows to which the service gives a `name` of their own may
    // have none.
    nameString: nameType === 'vorl' && row.userId ? row.name2 || row.vorlname : row.name,
  }));
}
