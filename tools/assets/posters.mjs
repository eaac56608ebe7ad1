// Full pictures of single pages: the shop's two rooms, the stars behind a preview, the thank-a-teacher poster. Run: npx node tools/assets/posters.mjs
import { withPainter } from './bitmaps.mjs';
import { figure } from './characters.mjs';
import { assets, colour, dice, lettering, star, svg, write } from './elements.mjs';
import { beams, confetti, dust, floor, ground, lights, place, rig } from './stage.mjs';

/** Shelves with guitars and amps at both sides leave the middle to the avatar. */
function shop(width, height) {
  const bay = (x) =>
    [0.3, 0.52, 0.74]
      .map((y, i) => {
        const goods = i % 2 ? ['amp', 'speaker'] : ['guitar', 'guitar2'];
        const size = (height * 0.15) / 100;
        return `<rect x="${x}" y="${height * y}" width="${width * 0.22}" height="${height * 0.014}" rx="4" fill="#12062f"/>${goods.map((prop, j) => place(prop, x + width * (0.06 + j * 0.1), height * y, prop === 'speaker' ? size * 0.75 : size)).join('')}`;
      })
      .join('');
  return svg(
    width,
    height,
    `${ground(width, height, lights.purple)}${floor(width, height, '#1d0c4a', 0.8)}${bay(width * 0.03)}${bay(width * 0.75)}${beams(width, height, lights.purple, { number: 5, opacity: 0.45 })}${dust(width, height)}${rig(width, height)}`,
  );
}

const roll = dice(17);
const stars = Array.from({ length: 60 }, () =>
  star(roll(0, 800), roll(0, 500), roll(4, 14), roll() < 0.3 ? '#e3d9f7' : '#f1ecfb'),
);
write('images/stars-white-bg.svg', svg(800, 500, `<rect width="800" height="500" fill="#fff"/>${stars.join('')}`));

/** Drawn twice as large as the page shows it, so that the printed one is sharp too. */
const thanks = svg(
  510,
  720,
  `${ground(510, 720, lights.pink)}${beams(510, 720, lights.pink, { number: 3 })}<g transform="translate(0 205)">${confetti(510, 620, { number: 36 })}</g>${lettering('THANK', { x: 255, y: 120, size: 92, fill: '#fff' })}${lettering('A TEACHER', { x: 255, y: 186, size: 62, fill: colour.lime })}<ellipse cx="255" cy="640" rx="210" ry="34" fill="#000" opacity=".300"/><g transform="translate(10 330)">${figure('Dazzle', { pose: ['up', 'up'] })}</g><g transform="translate(200 330)">${figure('Tev', { pose: ['up', 'up'] })}</g>`,
);

await withPainter(async ({ page, save }) => {
  await save('images/store-background.jpg', shop(1600, 1000), 1600, 1000);
  await save('images/store-background-v2.jpg', shop(1600, 700), 1600, 700);
  await save('images/teacher-day-poster.jpg', thanks, 510, 720, { quality: 80 });
  await page.setContent(`<style>@page{size:A4;margin:0}body{margin:0}svg{width:210mm;height:296mm}</style>${thanks}`);
  await page.pdf({ path: `${assets}/images/QLVO_Thank_A_Teacher.pdf`, format: 'A4', printBackground: true });
});
