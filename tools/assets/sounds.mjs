// Sound effects and the music that plays during a game. Run: npx node tools/assets/sounds.mjs
import { Tape, bass, bell, glide, hat, kick, marimba, organ, pitch, snare, string } from './synth.mjs';

/** Loudness in LUFS. Music is much softer than sounds that tell the pupil something. */
const [plain, soft, background] = [-17, -20, -23];

/**
 * The sounds with their length in seconds, score and loudness. Sounds for answers use notes that fit all pieces of
 * music.
 */
const effects = {
  // A quick pupil hears this twice a second, so it is short and warm, two steps up.
  correct: [
    0.42,
    (t) =>
      t
        .add(marimba(pitch(79)), 0, 0.8)
        .add(marimba(pitch(84)), 0.065)
        .add(bell(pitch(96), 0.2), 0.065, 0.08),
  ],
  // This is no buzzer but two soft wooden notes that go down, high enough for the loudspeaker of a phone.
  wrong: [0.45, (t) => t.add(marimba(pitch(67)), 0, 0.9).add(marimba(pitch(64)), 0.13, 0.9), soft],
  'countdown-signal': [0.4, (t) => t.add(marimba(pitch(76)), 0).add(bell(pitch(88), 0.3), 0, 0.15)],
  'microphone-ready': [0.4, (t) => t.add(glide(420, 760, 0.14), 0, 0.4).add(bell(pitch(84), 0.24), 0.13, 0.5), soft],
  bellRingNotification: [1.1, (t) => t.add(bell(pitch(84), 0.5), 0).add(bell(pitch(88), 0.9), 0.14)],
  button20: [
    0.5,
    (t) => t.add(organ(pitch(60), 0.12, 0.01), 0, 0.5).add(organ(pitch(57), 0.24, 0.01), 0.17, 0.5),
    soft,
  ],
  digitalText: [0.36, (t) => [76, 79, 84, 88].forEach((note, i) => t.add(marimba(pitch(note), 0.16), i * 0.055)), soft],
  doorBell: [1.5, (t) => t.add(bell(pitch(76), 0.9), 0).add(bell(pitch(72), 1), 0.42)],
  electricGuitar: [
    1.5,
    (t) => [40, 47, 52, 56, 59].forEach((note, i) => t.add(string(pitch(note), 1.4, { drive: 3 }), i * 0.018, 0.5)),
  ],
  equipItem: [
    0.4,
    (t) =>
      t
        .add(glide(260, 900, 0.16), 0, 0.25)
        .add(hat(0.12), 0, 0.5)
        .add(bell(pitch(84), 0.22), 0.15),
    soft,
  ],
  snareDrum: [
    0.6,
    (t) => [0, 0.09, 0.18, 0.27].forEach((at, i) => t.add(snare(i < 3 ? 0.1 : 0.28), at, 0.45 + i * 0.18)),
  ],
  soldOut: [
    1.4,
    (t) =>
      t
        .add(hat(0.08), 0)
        .add(snare(0.1), 0.05, 0.5)
        .add(bell(pitch(84), 0.9), 0.12)
        .add(bell(pitch(91), 1.1), 0.2),
  ],
  countScore: [
    2.4,
    (t) => {
      for (let i = 0; i < 18; i++) t.add(marimba(pitch(67 + i), 0.2), i * 0.085, 0.5);
      [79, 84, 88, 91].forEach((note, i) => t.add(bell(pitch(note), 0.8), 1.56 + i * 0.02, 0.4));
    },
  ],
  vorlIntro: [
    2.2,
    (t) => {
      [0, 0.12, 0.24].forEach((at) => t.add(kick(), at, 0.6).add(snare(0.1), at, 0.3));
      [45, 52, 57, 61].forEach((note, i) => t.add(string(pitch(note), 1.7, { drive: 2.5 }), 0.38 + i * 0.012, 0.4));
      [81, 85, 88].forEach((note, i) => t.add(bell(pitch(note), 1), 0.42 + i * 0.09, 0.3));
      t.add(hat(1.2), 0.38, 0.5);
    },
    soft,
  ],
};

/**
 * `bars` fill the seconds and come in fours. `chords` are steps of the scale. The tunes are two bars of eighths, each
 * digit one of the five notes that fit every chord, from 0 at the bottom over two octaves.
 */
const songs = {
  'stage-lights-60': {
    seconds: 60,
    bars: 32,
    key: 41,
    chords: [0, 5, 3, 4],
    tunes: ['5.43.4..5.65.3..', '7.65.65.4.34.5..'],
  },
  'drum-roll-60': {
    seconds: 60,
    bars: 28,
    key: 43,
    chords: [0, 3, 0, 4],
    tunes: ['3..5..4.3..2.3..', '5..7..6.5.4.3...'],
  },
  'night-bus-120': {
    seconds: 120,
    bars: 56,
    key: 36,
    chords: [0, 4, 5, 3],
    tunes: ['..5.6.5.4.3.....', '7...65..4.5.3...'],
  },
  'encore-180': {
    seconds: 180,
    bars: 92,
    key: 43,
    chords: [5, 3, 0, 4],
    tunes: ['4.45.4..3.32.3..', '7.76.5..6.54.5..'],
  },
};
const scale = [0, 2, 4, 5, 7, 9, 11];
const pentatonic = [0, 2, 4, 7, 9];

function song({ seconds, bars, key, chords, tunes }) {
  const bar = seconds / bars;
  const eighth = bar / 8;
  const tape = new Tape(seconds);
  const kept = new Map();
  const play = (instrument, note, length, at, gain) => {
    const id = `${instrument.name} ${note} ${length.toFixed(3)}`;
    if (!kept.has(id)) kept.set(id, instrument(pitch(note), length));
    tape.add(kept.get(id), at, gain);
  };
  const [boom, clap, tick, open] = [kick(), snare(), hat(), hat(0.16)];
  /** The chord's note nearest above a fixed one, so that the hands hardly move from chord to chord. */
  const near = (from, index) => from + ((((key + scale[index % 7] - from) % 12) + 12) % 12);

  for (let b = 0; b < bars; b++) {
    const block = Math.floor(b / 4);
    const last = b === bars - 1;
    const finale = b >= bars - 8;
    const calm = !finale && block % 5 === 3;
    const full = block > 0 && !calm;
    const start = b * bar;
    const chord = last ? 0 : chords[b % chords.length];
    const notes = [0, 2, 4].map((third) => near(57, chord + third));
    const root = near(36, chord);

    for (const note of notes) play(organ, note, bar * 1.02, start, calm || last ? 0.16 : 0.1);
    if (last) {
      play(bass, root, bar, start, 0.5);
      for (const note of notes) play(string, note + 12, bar, start, 0.14);
      play(bell, near(72, 0), bar, start, 0.25);
      tape.add(boom, start, 0.7);
      continue;
    }
    for (let i = 0; i < 8; i++) {
      const at = start + i * eighth;
      if (!calm) {
        if (i === 0 || i === 4 || (i === 3 && b % 2)) tape.add(boom, at, 0.6);
        if (full && i % 4 === 2) tape.add(clap, at, 0.4);
        tape.add(i === 7 && b % 4 === 3 ? open : tick, at, i % 2 ? 0.3 : 0.18);
        if (finale) tape.add(tick, at + eighth / 2, 0.12);
        play(bass, root + (i % 4 === 3 ? 12 : 0), eighth * 0.92, at, i % 2 ? 0.26 : 0.36);
      }
      if (i % 2) notes.forEach((note, n) => play(string, note + 12, eighth * 1.6, at + n * 0.008, 0.12));
      const digit = tunes[block % 3 === 2 ? 1 : 0][(b % 2) * 8 + i];
      if (block > 0 && digit !== '.') {
        const note = near(60, 0) + pentatonic[digit % 5] + 12 * Math.floor(digit / 5);
        play(calm ? bell : marimba, note, 0.5, at, 0.36);
      }
    }
    if (b % 4 === 3 && full)
      for (let i = 0; i < 4; i++) tape.add(clap, start + bar - (4 - i) * (eighth / 2), 0.12 + i * 0.06);
  }
  return tape.echo(eighth * 1.5, 0.18);
}

for (const [name, [seconds, score, loudness = plain]] of Object.entries(effects)) {
  const tape = new Tape(seconds);
  score(tape);
  tape.save(`sounds/${name}.mp3`, { loudness, fade: 0.06, kilobits: 64 });
}
song({ seconds: 16, bars: 8, key: 36, chords: [0, 3, 4, 0], tunes: ['5.43.4..5.65.3..', '7.65.65.4.34.5..'] }).save(
  'sounds/results.mp3',
  { loudness: background, fade: 1, kilobits: 40 },
);
for (const [name, piece] of Object.entries(songs))
  song(piece).save(`music/${name}.mp3`, { loudness: background, fade: 0.6, kilobits: 40 });
