/*
 * Finds and corrects faulty certificates of pupils. Everything rests on diagnose, which compares a
 * pupil's records with what the games show, and on correct, which removes and adds records. Staff
 * scan an organisation first, then either fix pupils in a batch or preview one pupil and confirm
 * the changes. Scan and preview just report; the batch and the confirmation write.
 */
import type {
  CertAutoFixDetail,
  CertRecalcConfirmation,
  CertScanRequest,
  CertScanUser,
} from '#app/core/net/endpoints/staff/certificate-records';
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { correct, diagnose } from '#local/play/certificates';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

const unknown = (what: string) => new Refusal(404, { error: 'invalidId', message: `There is no such ${what}.` });

/**
 * Deleted users and adults are refused just like unknown ids, so the calls for a single pupil
 * can't touch their records.
 */
function pupil(world: World, id: number | string): User {
  const user = world.users.get(Number(id));
  if (!user || user.deleted || user.role !== RoleId.Student) throw unknown('pupil');
  return user;
}

function scanned(world: World, user: User): CertScanUser {
  // Corruption rules out the automatic fix whatever else was found. Otherwise a single duplicate,
  // missing level or threshold finding is enough to offer it.
  const { currentRecords, missing, duplicates, thresholds, corruption } = diagnose(world, user);
  return {
    userId: user.id,
    firstName: user.firstName,
    lastName: user.lastName,
    bandName: world.classOf(user, 'maths')?.name,
    duplicateCount: duplicates,
    missingLevelCount: missing.length,
    thresholdSpeedCount: thresholds,
    totalRecords: currentRecords.length,
    hasCorruptedData: !!corruption,
    corruptionReason: corruption,
    canAutoFix: !corruption && duplicates + missing.length + thresholds > 0,
  };
}

/** Keeps the oldest certificate of each level, and adds missing ones that the games prove. */
function autoFix(world: World, userId: number): CertAutoFixDetail {
  const user = pupil(world, userId);
  const { currentRecords, newRecords, missing, corruption } = diagnose(world, user);
  // Both refusals come before anything is written, so a pupil who can't be fixed keeps the records
  // unchanged.
  if (corruption) return { userId, success: false, error: corruption };
  // Missing levels for which the games yield no new record. One such level is enough to refuse the
  // whole fix: with levels 3 and 4 missing and a new record for 3 alone, the error names level 4.
  const unproven = missing.filter((level) => !newRecords.some((record) => record.level === level));
  if (unproven.length) return { userId, success: false, error: `No games for level ${unproven.join(', ')}` };
  // Picks each record whose level already occurred earlier in the list. With levels 1, 2, 1 the
  // third is picked, as its level is first found at place 0. Which certificate is kept thus
  // depends on the order of currentRecords.
  const later = currentRecords.filter(
    (record, place) => currentRecords.findIndex(({ level }) => level === record.level) < place,
  );
  correct(
    world,
    user,
    later.map(({ id }) => id!),
    newRecords,
  );
  return { userId, success: true };
}

/** Calls by which staff correct pupils' certificates. */
export const certificates: Calls = {
  'POST user/certificate-recalc/scan': staff(({ world, body: { orgId, bandId } }: Call<CertScanRequest>) => {
    if (!world.orgs.has(orgId)) throw unknown('organisation');
    // Without a bandId, all students of the organisation are scanned.
    const pupils = world
      .usersOf(orgId)
      .filter(({ role, bandIds }) => role === RoleId.Student && (!bandId || bandIds.includes(bandId)));
    // Corrupted pupils are listed too, although they can't be fixed automatically, so that staff
    // learn of them. The rest count as usersOk.
    const results = pupils
      .map((user) => scanned(world, user))
      .filter(({ canAutoFix, hasCorruptedData }) => canAutoFix || hasCorruptedData);
    return {
      results,
      usersWithIssues: results.length,
      usersOk: pupils.length - results.length,
      totalScanned: pupils.length,
    };
  }),
  'GET user/certificate-recalc/org/:orgId/bands': staff(({ world, params }) =>
    world
      .bandsOf(Number(params['orgId']))
      .filter(({ type }) => type === 'maths')
      .map(({ id, name }) => ({ id, name })),
  ),
  'POST user/certificate-recalc/batch-autofix': staff(({ world, body }: Call<{ userIds: number[] }>) => {
    // Pupils are handled one after the other, and a refused fix becomes a failed entry that
    // doesn't stop the rest. An id that isn't a pupil throws instead and ends the call.
    const details = body.userIds.map((userId) => autoFix(world, userId));
    const fixed = details.filter(({ success }) => success).length;
    // An empty list counts as a success, with 0 of 0 fixed.
    return { success: fixed === details.length, fixed, failed: details.length - fixed, details };
  }),
  'GET user/certificate-recalc/:userId/preview': staff(({ world, params }) => {
    const { currentRecords, newRecords } = diagnose(world, pupil(world, params['userId']!));
    return { currentRecords, newRecords };
  }),
  'POST user/certificate-recalc/:userId/confirm': staff(
    ({ world, params, body: { deletedIds, addedRecords } }: Call<CertRecalcConfirmation>) => {
      // Applies exactly the deletions and additions that were sent, without a new diagnosis.
      correct(world, pupil(world, params['userId']!), deletedIds, addedRecords);
      return { ok: true };
    },
  ),
};
