import { computed, signal, type Signal } from '@angular/core';
import type { CertRecalcConfirmation, CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import { correctedStanding, type Standing } from './cert-levels';
import type { CertRecordsData } from './duplicate-groups';
import type { ManualRecord } from './manual-record';

export interface CurrentRow {
  record: CertRecord;
  /** What happens to the record: it stays, was deleted here, or goes because another record of its level was chosen. */
  fate: 'kept' | 'deleted' | 'duplicate';
  /** Level and speed that the record will have if it stays. */
  corrected: Standing;
}

export interface FinalRow {
  record: CertRecord;
  /** Stored already, suggested for a missing level, typed in by hand, or suggested but left out. */
  kind: 'current' | 'filled' | 'manual' | 'excluded';
  corrected: Standing;
}

const standingOf = ({ level, studio_speed_ms: speed }: CertRecord): Standing => ({ level, speed });

/** Whether two records are the same. Those that aren't stored yet have no id, so their values are compared. */
function recordsMatch(one: CertRecord, other: CertRecord): boolean {
  if (one.id && other.id) return one.id === other.id;
  return (
    one.level === other.level && one.timestamp === other.timestamp && one.studio_speed_ms === other.studio_speed_ms
  );
}

/** A pupil's stored certificate records, the changes made on the screen, and the records that will come of them. */
export class CertCorrection {
  private readonly data: Signal<CertRecordsData>;
  private readonly deletedByHand = signal<readonly number[]>([]);
  private readonly excluded = signal<readonly CertRecord[]>([]);
  private readonly manual = signal<readonly CertRecord[]>([]);

  constructor(data: Signal<CertRecordsData>) {
    this.data = data;
  }

  private readonly duplicates = computed(() =>
    this.data().duplicateGroups.flatMap(({ records, selectedRecordId }) =>
      records.map(({ id }) => id!).filter((id) => id !== selectedRecordId),
    ),
  );
  private readonly deletedIds = computed(() => [...new Set([...this.deletedByHand(), ...this.duplicates()])]);
  private readonly included = computed(() =>
    this.data().newRecords.filter((record) => !this.excluded().some((other) => recordsMatch(record, other))),
  );

  readonly currentRows = computed((): CurrentRow[] =>
    this.data().currentRecords.map((record) => ({
      record,
      fate: this.duplicates().includes(record.id!)
        ? 'duplicate'
        : this.deletedByHand().includes(record.id!)
          ? 'deleted'
          : 'kept',
      corrected: correctedStanding(record),
    })),
  );
  private readonly kept = computed(() => this.currentRows().filter(({ fate }) => fate === 'kept'));

  private readonly finalRecords = computed((): FinalRow[] => [
    ...this.kept().map(({ record, corrected }) => ({ record, kind: 'current' as const, corrected })),
    ...this.included().map((record) => ({ record, kind: 'filled' as const, corrected: standingOf(record) })),
    ...this.manual().map((record) => ({ record, kind: 'manual' as const, corrected: standingOf(record) })),
  ]);
  /** The records that there will be, the oldest first, and among them those that were left out. */
  readonly finalRows = computed((): FinalRow[] => {
    const leftOut = this.excluded().map((record) => ({
      record,
      kind: 'excluded' as const,
      corrected: standingOf(record),
    }));
    return [...this.finalRecords(), ...leftOut].sort((one, other) => one.record.timestamp - other.record.timestamp);
  });

  readonly counts = computed(() => {
    const thresholds = this.kept().filter(({ record }) => record.has_threshold_speed);
    return {
      current: this.data().currentRecords.length,
      final: this.finalRecords().length,
      added: this.included().length + this.manual().length,
      manual: this.manual().length,
      excluded: this.excluded().length,
      deleted: this.deletedIds().length,
      deletedByHand: this.deletedByHand().length,
      duplicates: this.duplicates().length,
      thresholds: thresholds.length,
      levelChanges: thresholds.filter(({ record, corrected }) => record.level !== corrected.level).length,
    };
  });
  readonly hasChanges = computed(() => {
    const { added, deleted, thresholds } = this.counts();
    return added + deleted + thresholds > 0;
  });
  /** The changes to send. The service corrects speeds at the limit between two levels by itself. */
  readonly confirmation = computed((): CertRecalcConfirmation => ({
    deletedIds: this.deletedIds(),
    addedRecords: [...this.included(), ...this.manual()],
    modifiedRecords: [],
  }));

  /** Whether the pupil will have a record of this level, so that another one would be a duplicate. */
  willCreateDuplicate(level: number): boolean {
    return this.finalRecords().some(({ corrected }) => corrected.level === level);
  }

  /**
   * Whether somebody has added a record of this level here. Only then a record of the level can't come back: stored
   * duplicates may stay.
   */
  private isTakenByHand(level: number): boolean {
    return this.manual().some((record) => record.level === level);
  }

  /**
   * Deletes a stored record or brings it back.
   * @returns false if it can't come back because its level has another record now
   */
  toggleManualDelete({ record, fate, corrected }: CurrentRow): boolean {
    if (fate === 'duplicate' || !record.id) return true;
    if (fate === 'deleted' && this.isTakenByHand(corrected.level)) return false;
    const id = record.id;
    this.deletedByHand.update((ids) => (fate === 'deleted' ? ids.filter((other) => other !== id) : [...ids, id]));
    return true;
  }

  exclude(record: CertRecord): void {
    this.excluded.update((records) => [...records, record]);
  }

  /**
   * Takes a suggested record in again.
   * @returns false if its level has another record now
   */
  include(record: CertRecord): boolean {
    if (this.isTakenByHand(record.level)) return false;
    this.excluded.update((records) => records.filter((other) => !recordsMatch(other, record)));
    return true;
  }

  /**
   * Adds a record that somebody has typed in.
   * @returns false if its level has one already
   */
  add({ level, timestamp, studioSpeedMs }: ManualRecord): boolean {
    if (this.willCreateDuplicate(level)) return false;
    const record = { id: null, user_id: this.data().userId, level, timestamp, studio_speed_ms: studioSpeedMs };
    this.manual.update((records) => [...records, record]);
    return true;
  }

  removeManual(record: CertRecord): void {
    this.manual.update((records) => records.filter((other) => !recordsMatch(other, record)));
  }
}
