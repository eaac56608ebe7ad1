import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import { correctedStanding, speedsOf } from '#app/staff/certificates/user/cert-levels';
import { levelUps } from '#local/play/level-ups';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

type Draft = Pick<CertRecord, 'level' | 'timestamp' | 'studio_speed_ms'>;

/** The certificates that the pupil's games prove. The service stores speeds of whole seconds as a millisecond less. */
const proven = (user: User): Draft[] =>
  levelUps(user).map(({ level, levelTs, studioSpeed }) => ({
    level,
    timestamp: levelTs,
    studio_speed_ms: studioSpeed % 1000 ? studioSpeed : studioSpeed - 1,
  }));

const byTime = (one: Draft, other: Draft) => one.timestamp - other.timestamp;

/** A pupil's certificates, the oldest first. Every new status brings one. Wrong ones stay until staff correct them. */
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

/** A certificate as staff see it, which marks speeds that lie exactly at a threshold. */
const marked = (record: CertRecord): CertRecord => ({ ...record, has_threshold_speed: isThreshold(record) });

const levelAfterwards = (record: CertRecord) => correctedStanding(marked(record)).level;

/** The reason why these certificates can be corrected only by hand; empty when nothing is wrong. */
function corruption(records: readonly CertRecord[]): string {
  const odd = records.find((record) => {
    const { min, max } = speedsOf(record.level);
    return !isThreshold(record) && !(record.studio_speed_ms >= min && record.studio_speed_ms <= max);
  });
  return odd ? `Level ${odd.level} has a speed of ${odd.studio_speed_ms}ms` : '';
}

/** Tells what is wrong with a pupil's certificates, and what the games say about them. */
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

/** Corrects a pupil's certificates. Speeds exactly at a threshold are lowered at the same time. */
export function correct(world: World, user: User, deletedIds: readonly number[], added: readonly Draft[]): void {
  const kept = certificatesOf(world, user).filter(({ id }) => !deletedIds.includes(id!));
  user.certificates!.records = kept.map((record) => {
    const { level, speed } = correctedStanding(marked(record));
    return { ...record, level, studio_speed_ms: speed };
  });
  for (const draft of added) addCertificate(world, user, draft);
}
