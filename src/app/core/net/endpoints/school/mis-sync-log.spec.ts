/*
 * Feeds single log entries through `readableRun` and compares the words that come out, for entries
 * about users and classes and for the changes nested in them.
 */
import { readableRun } from './mis-sync-log';

describe('the log of a run', () => {
  // Wraps the entry as a run's JSON text and takes it back out of the log.
  const read = (entry: object) => readableRun({ startTs: 10, endTs: 14, classLog: JSON.stringify([entry]) }).log![0];

  // `toMatchObject` ignores fields that aren't listed, so each row names just the words it is
  // about.
  it.each([
    [
      { type: 'user', action: 'delete' },
      { name: 'Unknown', actionText: "Moved to 'No longer on roll'" },
    ],
    [{ type: 'band', action: 'delete' }, { actionText: 'Deleted class' }],
    [{ type: 'band', action: 'merge' }, { actionText: undefined }],
    [
      {
        type: 'band',
        action: 'update',
        changes: [
          { action: 'update', prop: 'name', from: '4A', to: '4B' },
          { action: 'update', prop: 'year', to: 4 },
        ],
      },
      {
        actionText: 'Updated class',
        changes: [{ actionText: 'Updated name from 4A to 4B' }, { actionText: 'Updated year to 4' }],
      },
    ],
  ])('%j', (entry, words) => expect(read(entry)).toMatchObject(words));
});
