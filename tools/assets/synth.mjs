// A small synthesiser: instruments give samples, a Tape mixes them and writes MP3.
import { spawnSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { assets, dice } from './elements.mjs';

export const rate = 32000;
const noise = dice(99);
const samples = (seconds, at) => Float32Array.from({ length: Math.ceil(seconds * rate) }, (_, i) => at(i / rate, i));

/** The frequency of a note in equal temperament. Note 69 is the A at 440 Hz. */
export const pitch = (note) => 440 * 2 ** ((note - 69) / 12);

const sine = (turns) => Math.sin(2 * Math.PI * turns);
const wave = (turns, partials) => partials.reduce((sum, gain, i) => sum + gain * sine((i + 1) * turns), 0);
const swell = (t, seconds, attack = 0.005, release = 0.02) =>
  Math.min(1, t / attack) * Math.min(1, Math.max(0, seconds - t) / release);

export const bell = (frequency, seconds = 0.6) =>
  samples(
    seconds,
    (t) =>
      swell(t, seconds, 0.002) *
      (Math.exp(-t * (3.5 / seconds)) * sine(frequency * t) +
        0.35 * Math.exp(-t * (9 / seconds)) * sine(frequency * 2.76 * t) +
        0.15 * Math.exp(-t * (16 / seconds)) * sine(frequency * 5.4 * t)),
  );

/** Wooden bars under a soft mallet: warm, and short by nature. */
export const marimba = (frequency, seconds = 0.4) =>
  samples(
    seconds,
    (t) =>
      swell(t, seconds, 0.003, 0.04) *
      (Math.exp(-t * 9) * sine(frequency * t) +
        0.16 * Math.exp(-t * 16) * sine(frequency * 2 * t) +
        0.2 * Math.exp(-t * 38) * sine(frequency * 3.93 * t)),
  );

export const organ = (frequency, seconds, attack = 0.04) =>
  samples(
    seconds,
    (t) =>
      swell(t, seconds, attack, Math.min(0.12, seconds / 3)) *
      // The vibrato is a shift of the phase, so that it doesn't widen with time.
      0.5 *
      wave(frequency * (t + 0.00012 * sine(5 * t)), [1, 0.4, 0.2, 0.08]),
  );

export const bass = (frequency, seconds) =>
  samples(
    seconds,
    (t) =>
      swell(t, seconds) *
      Math.exp(-t * 2.2) *
      wave(frequency * t, [1, 0.55, 0.3 * Math.exp(-t * 9), 0.2 * Math.exp(-t * 12)]),
  );

/** A plucked string; `drive` above 1 gives the amplifier's growl. */
export function string(frequency, seconds, { drive = 1, bright = 0.5 } = {}) {
  // The loop's own smoothing takes half a sample; what is left of the period beyond whole samples is interpolated.
  const period = rate / frequency - 0.5;
  const length = Math.floor(period);
  const part = period - length;
  const line = Float32Array.from({ length: length + 1 }, () => noise(-1, 1));
  let last = 0;
  for (let i = 0; i <= length; i++) last = line[i] = last + bright * (line[i] - last);
  // A plucked string swings around its rest.
  const middle = line.reduce((sum, value) => sum + value, 0) / line.length;
  const loudest = line.reduce((top, value) => Math.max(top, Math.abs(value - middle)), 0);
  const out = new Float32Array(Math.ceil(seconds * rate));
  const delayed = (i) => (i < 0 ? 0 : out[i]);
  for (let i = 0; i < out.length; i++) {
    const back = i - length;
    const loop =
      (1 - part) * (delayed(back) + delayed(back - 1)) * 0.5 + part * (delayed(back - 1) + delayed(back - 2)) * 0.5;
    out[i] = i <= length ? (line[i] - middle) / loudest : 0.997 * loop;
  }
  return out.map((value, i) => {
    const t = i / rate;
    return swell(t, seconds, 0.001, 0.05) * (drive > 1 ? 0.6 * Math.tanh(value * drive) : value);
  });
}

export const kick = () =>
  samples(
    0.28,
    (t) =>
      swell(t, 0.28, 0.001) *
      (Math.exp(-t * 13) * sine(48 * t + 3.4 * (1 - Math.exp(-t * 32))) + 0.2 * Math.exp(-t * 300) * noise(-1, 1)),
  );
export function snare(seconds = 0.2) {
  let low = 0;
  return samples(seconds, (t) => {
    const hiss = noise(-1, 1);
    low += 0.25 * (hiss - low);
    return (
      swell(t, seconds, 0.001) * (0.55 * Math.exp(-t * 20) * (hiss - low) + 0.5 * Math.exp(-t * 24) * sine(190 * t))
    );
  });
}
export function hat(seconds = 0.05) {
  let last = 0;
  return samples(seconds, (t) => {
    const hiss = noise(-1, 1);
    const high = hiss - last;
    last = hiss;
    return swell(t, seconds, 0.001, 0.01) * 0.28 * Math.exp((-t * 4.5) / seconds) * high;
  });
}
/** A tone that glides from one frequency to another. */
export const glide = (from, to, seconds) =>
  samples(seconds, (t) => swell(t, seconds, 0.01) * sine(from * t + ((to - from) * t * t) / (2 * seconds)));

/** Seconds of silence before the first sound, since the encoder smears a sudden beginning over a few milliseconds. */
const lead = 0.006;
/** From this level on, peaks are bent so that they stay below 0.9. */
const knee = 0.6;

export class Tape {
  constructor(seconds) {
    this.track = new Float32Array(Math.ceil(seconds * rate));
  }

  add(sound, at, gain = 1) {
    const start = Math.round((at + lead) * rate);
    const end = Math.min(sound.length, this.track.length - start);
    for (let i = 0; i < end; i++) this.track[start + i] += sound[i] * gain;
    return this;
  }

  /** Adds a light echo, as in a small room. */
  echo(delay = 0.19, gain = 0.22) {
    const shift = Math.round(delay * rate);
    for (let i = shift; i < this.track.length; i++) this.track[i] += this.track[i - shift] * gain;
    return this;
  }

  /**
   * @param loudness of the loudest 0.4 s, in LUFS: what the ear compares, whatever the instrument
   * @param fade seconds at the end
   */
  save(file, { loudness = -17, fade = 0.02, kilobits = 48 } = {}) {
    const last = Math.min(this.track.length, fade * rate);
    const faded = this.track.map((value, i) => value * Math.min(1, (this.track.length - 1 - i) / last));
    const gain = 10 ** ((loudness - measure(faded)) / 20);
    const path = resolve(assets, file);
    mkdirSync(dirname(path), { recursive: true });
    const encoding = ['-map_metadata', -1, '-fflags', '+bitexact', '-c:a', 'libmp3lame', '-b:a', `${kilobits}k`];
    ffmpeg(
      faded.map((value) => limited(value * gain)),
      [...encoding, path],
    );
  }
}

const limited = (value) => {
  const over = Math.abs(value) - knee;
  return over <= 0 ? value : Math.sign(value) * (knee + 0.3 * Math.tanh(over / 0.3));
};

/** The loudness of the loudest 0.4 seconds, in LUFS. */
function measure(track) {
  const log = ffmpeg(track, ['-af', 'apad=pad_dur=1,ebur128', '-f', 'null', '-'], 'info');
  return Math.max(...[...log.matchAll(/ M:\s*(-?[\d.]+)/g)].map(([, value]) => Number(value)));
}

function ffmpeg(track, rest, level = 'error') {
  const input = ['-f', 'f32le', '-ar', rate, '-ac', 1, '-i', 'pipe:0'];
  const run = spawnSync('ffmpeg', ['-y', '-nostats', '-loglevel', level, ...input, ...rest].map(String), {
    input: Buffer.from(track.buffer),
    maxBuffer: 64 * 2 ** 20,
  });
  if (run.status !== 0) throw new Error(`${rest.at(-1)}: ${run.stderr}`);
  return String(run.stderr);
}
