export type LogLevel = 'info' | 'success' | 'warn' | 'error';

export interface LiveDeployLogEntry {
  /** Number of the entry, from 1 since the log was last cleared. */
  seq: number;
  /** Local clock as "HH:mm:ss.SSS". */
  time: string;
  /** The operation that wrote it. */
  step: string;
  level: LogLevel;
  message: string;
  data?: string;
}

/** Shows only so much of a deployment key that one can tell it from another. */
export function maskKey(key: string | null | undefined): string {
  if (!key) return '(none)';
  return key.length <= 4 ? key : `…${key.slice(-4)}`;
}

export function safeStringify(value: unknown): string {
  if (typeof value === 'string') return value;
  try {
    return JSON.stringify(value, null, 2) ?? String(value);
  } catch {
    return String(value);
  }
}

export function describeError(error: unknown): unknown {
  if (error instanceof Error) return { name: error.name, message: error.message, stack: error.stack };
  return typeof error === 'object' && error !== null ? error : String(error);
}

export function logTime(date = new Date()): string {
  const pad = (value: number, length = 2) => String(value).padStart(length, '0');
  const clock = [date.getHours(), date.getMinutes(), date.getSeconds()].map((part) => pad(part)).join(':');
  return `${clock}.${pad(date.getMilliseconds(), 3)}`;
}
