// A small synthesiser: instruments give samples, a Tape mixes them and writes MP3.
import { spawnSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { assets, dice } from './elements.mjs';

export const rate = 32000;
const noise = dice(99);
const samples = (seconds, at) => Float32Array.from({ length: Math.ceil(seconds * rate) }, (_, i) => at(i / rate, i));

/** Equal temperament; 69 is the a at 440 Hz. */
export const pitch = (note) => 440 * 2 ** ((note - 69) / 12);

const wave = (frequency, t, partials) =>
  partials.reduce((sum, gain, i) => sum + gain * Math.sin(2 * Math.PI * frequency * (i + 1) * t), 0);
const swell = (t, seconds, attack = 0.005) => Math.min(1, t / attack) * Math.min(1, (seconds - t) / 0.02);

export const bell = (frequency, seconds = 0.6) =>
  samples(
    seconds,
    (t) =>
      swell(t, seconds, 0.002) *
      (Math.exp(-t * (3.5 / seconds)) * Math.sin(2 * Math.PI * frequency * t) +
        0.35 * Math.exp(-t * (9 / seconds)) * Math.sin(2 * Math.PI * frequency * 2.76 * t) +
        0.15 * Math.exp(-t * (16 / seconds)) * Math.sin(2 * Math.PI * frequency * 5.4 * t)),
  );

export const organ = (frequency, seconds, attack = 0.04) =>
  samples(
    seconds,
    (t) => swell(t, seconds, attack) * 0.5 * wave(frequency * (1 + 0.002 * Math.sin(31 * t)), t, [1, 0.4, 0.2, 0.08]),
  );

export const bass = (frequency, seconds) =>
  samples(
    seconds,
    (t) =>
      swell(t, seconds) *
      Math.exp(-t * 2.2) *
      wave(frequency, t, [1, 0.55, 0.3 * Math.exp(-t * 9), 0.2 * Math.exp(-t * 12)]),
  );

/** A plucked string; `drive` above 1 gives the amplifier's growl. */
export function string(frequency, seconds, { drive = 1, bright = 0.5 } = {}) {
  const length = Math.round(rate / frequency);
  const line = Float32Array.from({ length }, () => noise(-1, 1));
  let last = 0;
  for (let i = 0; i < length; i++) last = line[i] = last + bright * (line[i] - last);
  return samples(seconds, (t, i) => {
    const here = i % length;
    const value = line[here];
    line[here] = 0.4985 * (value + line[(here + 1) % length]);
    return swell(t, seconds, 0.001) * (drive > 1 ? 0.6 * Math.tanh(value * drive) : value);
  });
}

export const kick = () =>
  samples(
    0.28,
    (t) =>
      Math.exp(-t * 13) * Math.sin(2 * Math.PI * (48 * t + 3.4 * (1 - Math.exp(-t * 32)))) +
      0.2 * Math.exp(-t * 300) * noise(-1, 1),
  );
export function snare(seconds = 0.2) {
  let low = 0;
  return samples(seconds, (t) => {
    const hiss = noise(-1, 1);
    low += 0.25 * (hiss - low);
    return 0.55 * Math.exp(-t * 20) * (hiss - low) + 0.5 * Math.exp(-t * 24) * Math.sin(2 * Math.PI * 190 * t);
  });
}
export function hat(seconds = 0.05) {
  let last = 0;
  return samples(seconds, (t) => {
    const hiss = noise(-1, 1);
    const high = hiss - last;
    last = hiss;
    return 0.28 * Math.exp((-t * 4.5) / seconds) * high;
  });
}
/** A tone that glides from one frequency to another. */
export const glide = (from, to, seconds) =>
  samples(
    seconds,
    (t) => swell(t, seconds, 0.01) * Math.sin(2 * Math.PI * (from * t + ((to - from) * t * t) / (2 * seconds))),
  );

export class Tape {
  constructor(seconds) {
    this.track = new Float32Array(Math.ceil(seconds * rate));
  }

  add(sound, at, gain = 1) {
    const start = Math.round(at * rate);
    const end = Math.min(sound.length, this.track.length - start);
    for (let i = 0; i < end; i++) this.track[start + i] += sound[i] * gain;
    return this;
  }

  /** A light room around everything. */
  echo(delay = 0.19, gain = 0.22) {
    const shift = Math.round(delay * rate);
    for (let i = shift; i < this.track.length; i++) this.track[i] += this.track[i - shift] * gain;
    return this;
  }

  /** @param level loudest point, 0 to 1 */
  save(file, { level = 0.8, fade = 0.02, kilobits = 40 } = {}) {
    const { track } = this;
    const loudest = track.reduce((top, value) => Math.max(top, Math.abs(value)), 0.001);
    const last = Math.min(track.length, fade * rate);
    const shaped = track.map((value, i) => {
      const left = track.length - i;
      const soft = Math.tanh((value / loudest) * 1.6) / Math.tanh(1.6);
      return soft * level * (left < last ? left / last : 1);
    });
    const path = resolve(assets, file);
    mkdirSync(dirname(path), { recursive: true });
    const input = ['-f', 'f32le', '-ar', rate, '-ac', 1, '-i', 'pipe:0'];
    const output = ['-map_metadata', -1, '-fflags', '+bitexact', '-c:a', 'libmp3lame', '-b:a', `${kilobits}k`, path];
    const run = spawnSync('ffmpeg', ['-y', '-loglevel', 'error', ...input, ...output].map(String), {
      input: Buffer.from(shaped.buffer),
    });
    if (run.status !== 0) throw new Error(`${file}: ${run.stderr}`);
  }
}
