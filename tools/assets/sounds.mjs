// Sound effects and the music that plays during a game. Run: node tools/assets/sounds.mjs
import { dice } from './elements.mjs';
import { Tape, bass, bell, glide, hat, kick, organ, pitch, snare, string } from './synth.mjs';

/** Length in seconds, score, and the loudest point where it isn't 0.7. */
const effects = {
  // Heard twice a second by a quick pupil: short, soft, never shrill.
  correct: [0.3, (t) => t.add(bell(pitch(79), 0.2), 0, 0.7).add(bell(pitch(86), 0.24), 0.055)],
  wrong: [0.4, (t) => t.add(organ(pitch(55), 0.16, 0.01), 0).add(organ(pitch(50), 0.26, 0.01), 0.12), 0.4],
  'countdown-signal': [0.3, (t) => t.add(bell(pitch(81), 0.28), 0).add(kick(), 0, 0.5)],
  'microphone-ready': [0.35, (t) => t.add(glide(420, 760, 0.14), 0, 0.6).add(bell(pitch(84), 0.2), 0.13, 0.5)],
  bellRingNotification: [1.1, (t) => t.add(bell(pitch(88), 0.5), 0).add(bell(pitch(93), 0.9), 0.14)],
  button20: [0.45, (t) => t.add(organ(pitch(45), 0.14, 0.01), 0).add(organ(pitch(45), 0.2, 0.01), 0.2), 0.45],
  digitalText: [0.32, (t) => [76, 83, 79, 88].forEach((note, i) => t.add(bell(pitch(note), 0.1), i * 0.055, 0.7))],
  doorBell: [1.5, (t) => t.add(bell(pitch(76), 0.9), 0).add(bell(pitch(72), 1), 0.42)],
  electricGuitar: [
    1.5,
    (t) => [40, 47, 52, 56, 59].forEach((note, i) => t.add(string(pitch(note), 1.4, { drive: 5 }), i * 0.018, 0.5)),
  ],
  equipItem: [
    0.4,
    (t) =>
      t
        .add(glide(260, 900, 0.16), 0, 0.35)
        .add(hat(0.12), 0, 0.7)
        .add(bell(pitch(84), 0.22), 0.15),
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
        .add(bell(pitch(91), 0.9), 0.12)
        .add(bell(pitch(95), 1.1), 0.2),
  ],
  countScore: [
    2.4,
    (t) => {
      for (let i = 0; i < 18; i++) t.add(bell(pitch(67 + i), 0.12), i * 0.085, 0.45);
      [79, 84, 88, 91].forEach((note, i) => t.add(bell(pitch(note), 0.8), 1.56 + i * 0.02, 0.6));
    },
  ],
  vorlIntro: [
    2.2,
    (t) => {
      [0, 0.12, 0.24].forEach((at) => t.add(kick(), at, 0.8).add(snare(0.1), at, 0.3));
      [45, 52, 57, 61].forEach((note, i) => t.add(string(pitch(note), 1.7, { drive: 3.5 }), 0.38 + i * 0.012, 0.45));
      [81, 85, 88].forEach((note, i) => t.add(bell(pitch(note), 1), 0.42 + i * 0.09, 0.4));
      t.add(hat(1.2), 0.38, 0.8);
    },
  ],
};

/** Chords as steps of the scale; every block of four bars names who plays. */
const songs = {
  'stage-lights-60': { seconds: 60, tempo: 126, key: 45, chords: [0, 5, 3, 4], seed: 4 },
  'drum-roll-60': { seconds: 60, tempo: 118, key: 43, chords: [0, 3, 0, 4], seed: 12 },
  'night-bus-120': { seconds: 120, tempo: 114, key: 41, chords: [0, 4, 5, 3], seed: 8 },
  'encore-180': { seconds: 180, tempo: 122, key: 48, chords: [5, 3, 0, 4], seed: 23 },
};
const scale = [0, 2, 4, 5, 7, 9, 11];
const gentle = [0, 2, 4, 7, 9];
const step = (index) => scale[((index % 7) + 7) % 7] + 12 * Math.floor(index / 7);

function song({ seconds, tempo, key, chords, seed }) {
  const bars = Math.round((seconds * tempo) / 240);
  const bar = seconds / bars;
  const eighth = bar / 8;
  const tape = new Tape(seconds);
  const roll = dice(seed);
  const kept = new Map();
  const play = (instrument, note, length, at, gain) => {
    const id = `${instrument.name} ${note} ${length.toFixed(3)}`;
    if (!kept.has(id)) kept.set(id, instrument(pitch(note), length));
    tape.add(kept.get(id), at, gain);
  };
  const [boom, clap, tick, open] = [kick(), snare(), hat(), hat(0.16)];
  // Two motifs of two bars: which eighths sound, and how far up the five friendly notes they go.
  const motifs = [0, 1].map(() =>
    Array.from({ length: 16 }, (_, i) => (roll() < (i % 2 ? 0.35 : 0.7) ? Math.floor(roll(0, 7)) : -1)),
  );

  for (let b = 0; b < bars; b++) {
    const block = Math.floor(b / 4);
    const last = b === bars - 1;
    const calm = block % 6 === 4;
    const full = block > 0 && !calm && !last;
    const start = b * bar;
    const chord = last ? 0 : chords[b % chords.length];
    const notes = [0, 2, 4].map((third) => key + 12 + step(chord + third));

    for (const note of notes) play(organ, note, bar * 0.96, start, calm || last ? 0.2 : 0.11);
    if (last) {
      play(bass, key - 12, bar, start, 0.6);
      tape.add(boom, start, 0.9);
      continue;
    }
    for (let i = 0; i < 8; i++) {
      const at = start + i * eighth;
      if (!calm) {
        if (i === 0 || i === 4 || (i === 3 && b % 2)) tape.add(boom, at, 0.85);
        if (full && i % 4 === 2) tape.add(clap, at, 0.5);
        tape.add(i === 7 && b % 4 === 3 ? open : tick, at, i % 2 ? 0.32 : 0.2);
        play(bass, key - 12 + step(chord) + (i % 4 === 3 ? 12 : 0), eighth * 0.92, at, i % 2 ? 0.36 : 0.5);
      }
      if (i % 2) for (const note of notes) play(string, note + 12, eighth * 1.6, at, 0.08);
      const up = motifs[block % 2][(b % 2) * 8 + i];
      if (block > 0 && up >= 0)
        play(bell, key + 24 + gentle[up % 5] + 12 * Math.floor(up / 5), 0.34, at, calm ? 0.2 : 0.15);
    }
    if (b % 4 === 3 && full)
      for (let i = 0; i < 4; i++) tape.add(clap, start + bar - (4 - i) * (eighth / 2), 0.2 + i * 0.08);
  }
  return tape;
}

for (const [name, [seconds, score, level = 0.7]] of Object.entries(effects)) {
  const tape = new Tape(seconds);
  score(tape);
  tape.save(`sounds/${name}.mp3`, { level, fade: 0.05 });
}
song({ seconds: 24, tempo: 120, key: 48, chords: [0, 3, 4, 0], seed: 31 })
  .echo()
  .save('sounds/results.mp3', { level: 0.6, fade: 1 });
for (const [name, piece] of Object.entries(songs))
  song(piece).echo().save(`music/${name}.mp3`, { level: 0.65, fade: 0.6 });
