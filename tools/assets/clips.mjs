// Short films before and after play, one pair for each mode. Run: npx node tools/assets/clips.mjs
// With the name of a mode only its films are drawn; with "sound" all films get their sound anew and keep their pictures.
import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { withPainter } from './bitmaps.mjs';
import { assets, colour, lettering, star, svg } from './elements.mjs';
import { modes, scene } from './scenes.mjs';
import { Tape, bell, kick, organ, pitch, snare, string } from './synth.mjs';

/**
 * Twenty pictures a second: the intro's 5 seconds make 100 frames and the outro's 4 make 80, so
 * three digits in the frame names are enough.
 */
const [width, height, rate] = [960, 600, 20];
/**
 * Starts fast and slows to a stop. Input is clamped first, so a negative time gives 0 and a late
 * one stays at 1; ease(0.5) is already 0.875.
 */
const ease = (t) => 1 - (1 - Math.min(1, Math.max(0, t))) ** 3;

/** Five, four, three, two, one: a ring runs out around each number while the lights come up. */
function intro(slug, t) {
  const second = Math.floor(t);
  const part = t - second;
  const grow = 0.6 + 0.4 * ease(part * 4);
  // The circumference, about 741, is the full length of the dash below. The dash shrinks with what
  // is left of the second, and the gap of a whole turn keeps a second dash from showing.
  const ring = 2 * Math.PI * 118;
  const number = `<g transform="translate(${width / 2} ${height * 0.5}) scale(${grow})" opacity="${part > 0.88 ? (1 - part) / 0.12 : 1}"><circle r="118" fill="#0d0428" opacity=".72"/><circle r="118" fill="none" stroke="${colour.lime}" stroke-width="14" stroke-linecap="round" stroke-dasharray="${ring * (1 - part)} ${ring}" transform="rotate(-90)"/>${lettering(String(5 - second), { y: 56, size: 158, fill: '#fff' })}</g>`;
  // The light climbs in five steps, each done in the first third of its second, from 0.15 up to
  // 0.5 in the last one.
  const glow = 0.15 + 0.35 * ease((second + ease(part * 3)) / 5);
  return scene(slug, width, height, { open: true, glow, sway: 10 * Math.sin(t * 1.26) * (1 - t / 5) }) + number;
}

/** The crowd comes up, unless it was there during the game; stars and confetti fly. */
function outro(slug, t) {
  const jump = 0.03 * Math.abs(Math.sin(t * 5));
  const stars = [-1, 0, 1]
    .map((side) => {
      // The stars start at 0.5, 0.8 and 1.1 seconds from left to right and take about 0.45 seconds
      // to grow. Before its start a star has to be left out, since its dark backing would still
      // have a radius of 8.
      const size = ease((t - 0.5 - (side + 1) * 0.3) * 2.2);
      const [x, y] = [width / 2 + side * 190, height * (side ? 0.44 : 0.36)];
      return size <= 0
        ? ''
        : `<g transform="rotate(${(1 - size) * -90 + side * 10} ${x} ${y})">${star(x, y, (side ? 82 : 112) * size + 8, '#0d0428')}${star(x, y, (side ? 74 : 102) * size, side ? colour.yellow : colour.lime)}</g>`;
    })
    .join('');
  const view = {
    open: true,
    people: true,
    rise: (modes[slug].crowded ? 1 : ease(t)) + jump,
    sway: 8 * Math.cos(t * 2.4),
    glow: 0.6,
    party: 60,
    fall: ease(t / 3.4),
  };
  return scene(slug, width, height, view) + stars;
}

const sounds = {
  intro(tape) {
    for (let i = 0; i < 5; i++) tape.add(kick(), i, 0.6).add(bell(pitch(i < 4 ? 76 : 88), 0.5), i, 0.8);
  },
  outro(tape) {
    for (let i = 0; i < 12; i++) tape.add(snare(0.1), i * 0.05, 0.15 + i * 0.03);
    for (const note of [48, 55, 60, 64])
      tape.add(string(pitch(note), 2.6, { drive: 3 }), 0.65, 0.3).add(organ(pitch(note + 12), 2.4), 0.65, 0.2);
    [72, 76, 79, 84].forEach((note, i) => tape.add(bell(pitch(note), 1), 0.65 + i * 0.3, 0.6));
  },
};

const films = { intro: { seconds: 5, draw: intro }, outro: { seconds: 4, draw: outro } };
/**
 * A key serves as folder and as part of the file name, and the run for sound alone tells the H.265
 * films by it.
 */
const codecs = {
  h264: ['-c:v', 'libx264', '-preset', 'veryslow', '-tune', 'animation', '-crf', '27'],
  h265: ['-c:v', 'libx265', '-preset', 'slow', '-crf', '30', '-tag:v', 'hvc1', '-x265-params', 'log-level=error'],
};
const only = process.argv[2];
/**
 * Must follow the other inputs: ffmpeg ties options to the next file named, so the audio codec has
 * to stand between the last input and the output.
 */
const sound = (file) => ['-i', file, '-c:a', 'aac', '-b:a', '48k'];
/**
 * Numbers such as the rate become strings, which is what execFileSync takes. A failed ffmpeg
 * throws here.
 */
const ffmpeg = (...options) => execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...options].map(String));

await withPainter(async ({ page, scratch }) => {
  await page.setViewportSize({ width, height });
  await page.setContent('<style>*{margin:0}svg{display:block}</style><main></main>');
  for (const [kind, { seconds, draw }] of Object.entries(films)) {
    const tape = new Tape(seconds);
    sounds[kind](tape);
    const music = join(scratch, `${kind}.mp3`);
    tape.save(music, { fade: 0.4, kilobits: 128 });

    for (const slug of Object.keys(modes)) {
      // After Jamming there is no film.
      if ((only && only !== slug && only !== 'sound') || (kind === 'outro' && slug === 'jamming')) continue;
      const files = Object.keys(codecs).map((codec) => {
        // The client asks for one of the films by the name of a second version.
        const name = `${slug}-${kind}${slug === 'studio' && kind === 'outro' ? '-v2' : ''}.${codec}.mp4`;
        return join(assets, 'game-animations', codec, name);
      });
      const ending = ['-t', seconds, '-movflags', '+faststart'];
      if (only === 'sound') {
        for (const file of files) {
          // ffmpeg can't write to the file it reads, so the result goes to scratch and then
          // replaces the film. Each round overwrites the same copy.
          const copy = join(scratch, 'copy.mp4');
          const tag = file.includes('h265') ? ['-tag:v', 'hvc1'] : [];
          ffmpeg('-i', file, ...sound(music), '-map', '0:v', '-map', '1:a', '-c:v', 'copy', ...tag, ...ending, copy);
          copyFileSync(copy, file);
        }
        continue;
      }
      const frames = join(scratch, `${slug}-${kind}`);
      mkdirSync(frames);
      for (let i = 0; i < seconds * rate; i++) {
        // The drawing is built here in Node and passed as an argument, since the function runs in
        // the page and can't see this file's variables.
        await page.evaluate(
          (drawing) => (document.querySelector('main').innerHTML = drawing),
          svg(width, height, draw(slug, i / rate)),
        );
        writeFileSync(
          join(frames, `${String(i).padStart(3, '0')}.jpg`),
          await page.screenshot({ type: 'jpeg', quality: 95 }),
        );
      }
      // Files and codecs were listed in the same key order, so the index pairs each set of options
      // with its path.
      Object.values(codecs).forEach((options, index) => {
        mkdirSync(dirname(files[index]), { recursive: true });
        const pictures = ['-framerate', rate, '-i', join(frames, '%03d.jpg')];
        ffmpeg(...pictures, ...sound(music), ...options, '-pix_fmt', 'yuv420p', ...ending, files[index]);
      });
    }
  }
});
