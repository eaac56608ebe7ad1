// Pictures of the game modes: hub tiles, heroes and the stage behind the answer panel. Run: npx node tools/assets/backgrounds.mjs
import { withPainter } from './bitmaps.mjs';
import { svg } from './elements.mjs';
import { modes, scene } from './scenes.mjs';

/** What the stage shows before, during and after play. A clip that follows begins with the same picture. */
const moments = {
  intro_start_screen: { glow: 0.15, open: true },
  intro_end_screen: { glow: 0.5, open: true },
  outro_start_screen: { glow: 0.6, open: true, sway: 8 },
  outro_end_screen: { glow: 0.55, open: true, people: true, party: 60 },
};

await withPainter(async ({ save }) => {
  for (const [slug, mode] of Object.entries(modes)) {
    const [width, height] = [1280, 800];
    for (const [image, light] of [[mode.image], mode.second ?? []]) {
      if (!image) continue;
      const drawing = svg(width, height, scene(slug, width, height, { light }));
      await save(
        ['avif', 'webp', 'jpg'].map((type) => `game-bg/${image}-l.${type}`),
        drawing,
        width,
        height,
      );
      await save(`game-bg/${image}.jpg`, drawing, 960, 600);
      await save(`game-bg/${image}-xs.jpg`, drawing, 480, 300);
    }
    for (const [name, moment] of Object.entries(moments))
      await save(
        `game-keypad/${slug}/${name}.jpg`,
        svg(width, height, scene(slug, width, height, moment)),
        width,
        height,
      );
  }
});
