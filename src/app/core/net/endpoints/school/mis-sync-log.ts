/*
 * Adds readable texts to a synchronisation run. `readableRun` parses the log, `readableEntry`
 * words each entry, and `changeText` words the changes inside it, falling back on `entryText` for
 * actions it shares with entries.
 */
import { DateFactory } from '#app/core/display/date-factory';
import type { MisSyncChange, MisSyncLogEntry, MisSyncRun, SentMisSyncRun } from './wonde-records';

/** Puts the log of a run into words. Throws when the log is not valid JSON. No screen shows it yet. */
export function readableRun(run: SentMisSyncRun): MisSyncRun {
  // A run from 10 to 14 gets the duration 4. Without a `classLog`, no `log` field is added.
  return {
    ...run,
    duration: run.endTs - run.startTs,
    start: DateFactory.unix(run.startTs),
    ...(run.classLog && { log: (JSON.parse(run.classLog) as MisSyncLogEntry[]).map(readableEntry) }),
  };
}

/**
 * For users, `name` is replaced; without a first name it is 'Unknown', even if a last name is
 * there.
 */
function readableEntry(entry: MisSyncLogEntry): MisSyncLogEntry {
  const { type, firstName, lastName, changes } = entry;
  return {
    ...entry,
    actionText: entryText(entry),
    ...(type === 'user' && { name: firstName ? [firstName, lastName].filter(Boolean).join(' ') : 'Unknown' }),
    ...(Array.isArray(changes) && {
      changes: changes.map((change) => ({ ...change, actionText: changeText(change) })),
    }),
  };
}

/**
 * Deleting depends on the type, and unlisted actions such as 'merge' give undefined.
 */
function entryText({ action, type }: MisSyncLogEntry | MisSyncChange): string | undefined {
  const noun = type === 'user' ? 'user' : 'class';
  if (action === 'update') return `Updated ${noun}`;
  if (action === 'new') return `New ${noun}`;
  if (action === 'mathsMove' || action === 'pastoralMove') return 'Moved user';
  if (action === 'unenroll' || (action === 'delete' && type === 'user')) return "Moved to 'No longer on roll'";
  return action === 'delete' && type === 'band' ? 'Deleted class' : undefined;
}

function changeText(change: MisSyncChange): string | undefined {
  const { action, name, prop, from, to } = change;
  if (action === 'mathsMove' || action === 'pastoralMove') return `Moved to ${name}`;
  if (action !== 'update') return entryText(change);
  // Just null, undefined and '' count as no former value, so a `from` of 0 is still shown.
  return from == null || from === '' ? `Updated ${prop} to ${to}` : `Updated ${prop} from ${from} to ${to}`;
}
