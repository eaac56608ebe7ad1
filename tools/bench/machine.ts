import { availableParallelism } from 'node:os';
import { Worker } from 'node:worker_threads';

const napMs = 4;
/** The longest pause of the machine since `watchMachine`, in milliseconds. */
const longest = new Int32Array(new SharedArrayBuffer(4));

/** Naps again and again. Whoever wakes late has slept through a pause of the machine. */
const watcher = `
  const { longest, napMs } = require('node:worker_threads').workerData;
  const bed = new Int32Array(new SharedArrayBuffer(4));
  for (let before = performance.now(); ; before = performance.now()) {
    Atomics.wait(bed, 0, 0, napMs);
    const late = performance.now() - before - napMs;
    if (late > Atomics.load(longest, 0)) Atomics.store(longest, 0, late);
  }`;

let isWatched = false;

/**
 * Notes from now on for how long the machine itself stands still. A virtual machine does so while its host works for
 * others, and no program in it can be quicker than that.
 */
export function watchMachine(): void {
  Atomics.store(longest, 0, 0);
  if (isWatched) return;
  isWatched = true;
  for (let count = availableParallelism(); count > 0; count--) {
    new Worker(watcher, { eval: true, workerData: { longest, napMs } }).unref();
  }
}

export const longestPause = (): number => Atomics.load(longest, 0);
