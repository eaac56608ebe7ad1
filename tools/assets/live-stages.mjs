// Pictures of the live stages that pupils join together. Run: npx node tools/assets/live-stages.mjs
import { figure } from './characters.mjs';
import { colour, svg, write } from './elements.mjs';
import { scene } from './scenes.mjs';
import { beams, crowd, dust, ground, lights } from './stage.mjs';

const [width, height] = [640, 400];
const singer = (name, pose) =>
  `<g transform="translate(${width / 2 - 105} 128) scale(.700)">${figure(name, { pose })}</g>`;
/** Domes and towers under a moon, in place of the hall behind the stage. */
const skyline = `<circle cx="520" cy="96" r="30" fill="${colour.glow}"/><circle cx="534" cy="88" r="27" fill="#7d3412"/><g fill="#7a3a1a"><path d="M0 314v-70h40v-26q26-44 52 0v26h36v-92l9-26 9 26v92h60v70zM640 314v-84h-34v-52l-9-26-9 26v52h-40v-18q-32-50-64 0v18h-40v84z"/></g>`;

const stages = {
  alto_arena: ['arena', 'orange', 'Alto', ['up', 'up']],
  alto_arena2: ['gig', 'orange', 'Alto', ['up', 'up'], skyline],
  vibe_arena: ['arena', 'teal', 'Vibe', ['out', 'out']],
  pop_arena: ['arena', 'pink', 'Pop', ['up', 'hip']],
  groove_arena: ['arena', 'green', 'Groove', ['hip', 'up']],
  stage1: ['festival', 'orange', 'Star', ['down', 'up']],
  stage2: ['festival', 'blue', 'Air', ['up', 'up']],
  stage3: ['festival', 'pink', 'Dazzle', ['hip', 'up']],
  stage4: ['festival', 'green', 'Vorx', ['up', 'hip']],
};

for (const [name, [mode, light, star, pose, wall]] of Object.entries(stages)) {
  const view = { light: lights[light], people: true, wall, guest: singer(star, pose) };
  write(`game-stages/${name}.svg`, svg(width, height, scene(mode, width, height, view)));
}

// The ground of the spectator's board: quiet, since scores are read on it.
const board = [1600, 900];
write(
  'game-stages/spectate.svg',
  svg(
    ...board,
    ground(...board, lights.blue) +
      beams(...board, lights.pink, { opacity: 0.3 }) +
      dust(...board) +
      crowd(...board, { size: 150 }),
  ),
);
