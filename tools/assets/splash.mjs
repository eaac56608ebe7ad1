// The stage behind the public pages, and the phone's splash picture. Run: npx node tools/assets/splash.mjs
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { withPainter } from './bitmaps.mjs';
import { assets, svg, write } from './elements.mjs';
import { beams, crowd, dust, ground, lights, rig } from './stage.mjs';

/**
 * `crowd` holds the width, height and figure size of a separate picture, as wide as the screen's
 * background.
 */
const screens = {
  mobile: { size: [900, 1600], beams: 3, dust: 50, crowd: [900, 430, 190] },
  tablet: { size: [1200, 1600], beams: 4, dust: 60, crowd: [1200, 440, 180] },
  desktop: { size: [1920, 1200], beams: 5, dust: 70, crowd: [1920, 440, 170] },
};

/**
 * `beams` and `dust` are renamed on the way in, because otherwise they would hide the imported
 * functions of the same names. The rig gets the same number as the beams.
 */
const stage = ([width, height], { beams: number, dust: specks }) =>
  ground(width, height, lights.purple) +
  beams(width, height, lights.purple, { number, opacity: 0.62 }) +
  dust(width, height, { number: specks }) +
  rig(width, height, { number });

await withPainter(async ({ save }) => {
  for (const [name, screen] of Object.entries(screens)) {
    const [width, height] = screen.size;
    const files = ['avif', 'webp', 'jpg'].map((type) => `images/qlvo-${name}-background-3.${type}`);
    // One drawing is saved under three names, one for each image format.
    await save(files, svg(width, height, stage(screen.size, screen)), width, height);

    const [across, tall, size] = screen.crowd;
    write(`images/qlvo-${name}-crowd.svg`, svg(across, tall, crowd(across, tall, { size, lamps: 5 })));
  }

  const [width, height] = [1200, 1200];
  const logo = readFileSync(join(assets, 'logo/qlvo_login_logo.svg'), 'utf8');
  // The first item is the whole match, which is no number, and is skipped. The logo must give
  // width and height side by side in this order, or the run stops here.
  const [, w, h] = logo.match(/width="([\d.]+)" height="([\d.]+)"/).map(Number);
  // Makes the logo 600 wide in its own proportions and sets it 110 above the middle. A logo of 300
  // by 100 would become 600 by 200, with its top at 390.
  const mark = logo.replace(
    /width="[\d.]+" height="[\d.]+"/,
    `x="300" y="${(height - (600 * h) / w) / 2 - 110}" width="600" height="${(600 * h) / w}"`,
  );
  // The logo is added last so that the crowd can't cover it.
  const drawing = svg(
    width,
    height,
    stage([width, height], screens.tablet) + crowd(width, height, { size: 170 }) + mark,
  );
  await save('images/splash-screen.png', drawing, width, height, { whole: true });
});
