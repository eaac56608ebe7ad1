// Draws every picture, sound and clip below public/assets anew; takes some ten minutes, nearly all of it for the clips.
// The results are committed: run this, or a single script, only after changing a drawing.
// Needs Chromium (its path in CHROMIUM, else /usr/bin/chromium), ffmpeg and pngquant.
const scripts = [
  'icons',
  'logos',
  'splash',
  'backgrounds',
  'live-stages',
  'pin',
  'people',
  'settings',
  'posters',
  'slideshow',
  'privacy-notices',
  'certificates',
  'podium-certificates',
  'battle-papers',
  'practice-goal',
  'sibling',
  'sounds',
  'clips',
];
for (const script of scripts) {
  console.log(script);
  await import(`./${script}.mjs`);
}
