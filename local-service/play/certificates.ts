import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import { correctedStanding, speedsOf } from '#app/staff/certificates/user/cert-levels';
import { levelUps } from '#local/play/level-ups';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

type Draft = Pick<CertRecord, 'level' | 'timestamp' | 'studio_speed_ms'>;

/** What the pupil's games prove; the service keeps a speed of whole seconds a millisecond lower. */
const proven = (user: User): Draft[] =>
  levelUps(user).map(({ level, levelTs, studioSpeed }) => ({
    level,
    timestamp: levelTs,
    studio_speed_ms: studioSpeed % 1000 ? studioSpeed : studioSpeed - 1,
  }));

const byTime = (one: Draft, other: Draft) => one.timestamp - other.timestamp;

/** A pupil's certificates, oldest first. Each new status brings one; only staff can mend what is there. */
export function certificatesOf(world: World, user: User): CertRecord[] {
  const stored = (user.certificates ??= { records: [], until: 0 });
  const fresh = proven(user).filter(({ timestamp }) => timestamp > stored.until);
  for (const draft of fresh) {
    if (!stored.records.some(({ level }) => level === draft.level)) addCertificate(world, user, draft);
    stored.until = draft.timestamp;
  }
  return stored.records;
}

export function addCertificate(world: World, user: User, { level, timestamp, studio_speed_ms }: Draft): void {
  const stored = (user.certificates ??= { records: [], until: 0 });
  stored.records.push({ id: world.nextId(), user_id: user.id, level, timestamp, studio_speed_ms });
  stored.records.sort(byTime);
}

const isThreshold = ({ studio_speed_ms: speed }: CertRecord) => speed % 1000 === 0;

/** As staff see them, with the mark of speeds at a threshold. */
const marked = (record: CertRecord): CertRecord => ({ ...record, has_threshold_speed: isThreshold(record) });

const levelAfterwards = (record: CertRecord) => correctedStanding(marked(record)).level;

/** Why nobody but a person can mend these records; empty when they are sound. */
function corruption(records: readonly CertRecord[]): string {
  const odd = records.find((record) => {
    const { min, max } = speedsOf(record.level);
    return !isThreshold(record) && !(record.studio_speed_ms >= min && record.studio_speed_ms <= max);
  });
  return odd ? `Level ${odd.level} has a speed of ${odd.studio_speed_ms}ms` : '';
}

/** What is wrong with a pupil's certificates, and what the games have to mend it. */
export function diagnose(world: World, user: User) {
  const records = certificatesOf(world, user);
  const levels = new Set(records.map(levelAfterwards));
  const held = [...levels].sort((one, other) => one - other);
  const gaps = held.length ? Array.from({ length: held.at(-1)! - held[0]! }, (_, place) => held[0]! + place) : [];
  const games = proven(user);
  const missing = [...new Set([...gaps, ...games.map(({ level }) => level)])].filter((level) => !levels.has(level));
  return {
    currentRecords: records.map(marked),
    newRecords: games
      .filter(({ level }) => missing.includes(level))
      .map((draft): CertRecord => ({ id: null, user_id: user.id, ...draft })),
    missing,
    duplicates: records.length - new Set(records.map(({ level }) => level)).size,
    thresholds: records.filter(isThreshold).length,
    corruption: corruption(records),
  };
}

/** Carries out a correction; with it, every speed at a threshold is lowered. */
export function correct(world: World, user: User, deletedIds: readonly number[], added: readonly Draft[]): void {
  const kept = certificatesOf(world, user).filter(({ id }) => !deletedIds.includes(id!));
  user.certificates!.records = kept.map((record) => {
    const { level, speed } = correctedStanding(marked(record));
    return { ...record, level, studio_speed_ms: speed };
  });
  for (const draft of added) addCertificate(world, user, draft);
}
