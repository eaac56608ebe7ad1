// The stage that backgrounds, clips and tiles are set on: ground, beams of light, dust, floor, crowd and props.
import { guitars } from '#local/avatar/drawing/instruments';
import { colour, dice, star } from './elements.mjs';

/** Colours of the light over each stage: ground at the top and at the foot, then the beams. */
export const lights = {
  purple: { top: '#3a1a96', foot: colour.night, beams: [colour.pink, colour.violet, '#2f6fd6', colour.lilac] },
  blue: { top: '#11508f', foot: '#04101f', beams: ['#29b6f6', '#3f6fe0', colour.teal, '#90caf9'] },
  pink: { top: '#8a1250', foot: '#1a0210', beams: [colour.pink, '#ff7043', '#ab47bc', '#f48fb1'] },
  green: { top: '#0f6b52', foot: '#02140f', beams: [colour.lime, '#26a69a', '#66bb6a', '#d4e157'] },
  orange: { top: '#9a3c0b', foot: '#190802', beams: [colour.amber, '#ff7043', colour.pink, '#ffcc80'] },
  teal: { top: '#0b6a78', foot: '#021419', beams: ['#26c6da', colour.lime, '#2f6fd6', '#80deea'] },
  indigo: { top: '#27309c', foot: '#050720', beams: ['#5c6bc0', colour.pink, '#29b6f6', '#b39ddb'] },
  red: { top: '#8f1a24', foot: '#190306', beams: ['#ef5350', colour.amber, colour.violet, '#ff8a80'] },
};

/**
 * Shared by ground and beams and never reset. A gradient is found by its id across the whole
 * document, so each call takes a new number; drawings joined in one SVG could otherwise pick up
 * one another's colours. The ids therefore depend on the order of calls.
 */
let count = 0;

export function ground(width, height, light) {
  const id = `g${++count}`;
  return `<defs><linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${light.top}"/><stop offset="1" stop-color="${light.foot}"/></linearGradient></defs><rect width="${width}" height="${height}" fill="url(#${id})"/>`;
}

/** How far each lamp leans, in degrees: the outer ones towards the middle. `sway` swings neighbours apart. */
function leans(number, seed, sway) {
  const roll = dice(seed);
  // Five lamps start at -16, -8, 0, 8 and 16 degrees before the dice and the sway are added. A
  // positive turn is clockwise and swings the foot of a beam to the left, so a lamp on the right
  // points inwards. Lamps and light match only if beams and rig get the same number, seed and
  // sway, as their defaults do.
  return Array.from({ length: number }, (_, i) => (i - (number - 1) / 2) * 8 + roll(-9, 9) + sway * (i % 2 ? -1 : 1));
}

/** Beams fall from lamps along the top edge. */
export function beams(width, height, light, { number = 5, seed = 7, opacity = 0.5, sway = 0 } = {}) {
  const roll = dice(seed + 1);
  const lean = leans(number, seed, sway);
  const id = `b${++count}`;
  // One gradient for each tone, not for each beam. The tone's index ends the id: b1 gives b10 to
  // b13 and b10 gives b100 to b103, so ids stay apart while a light has at most ten tones.
  const fades = light.beams
    .map(
      (tone, i) =>
        `<linearGradient id="${id}${i}" x2="0" y2="1"><stop stop-color="${tone}" stop-opacity="${opacity}"/><stop offset="1" stop-color="${tone}" stop-opacity="0"/></linearGradient>`,
    )
    .join('');
  const drawn = Array.from({ length: number }, (_, i) => {
    const x = (width * (i + 0.5)) / number;
    const spread = height * roll(0.15, 0.24);
    // The beam turns about the same point on the top edge as its lamp in rig, and its narrow end
    // begins above that edge, so that tilting opens no gap there. With more beams than tones, the
    // tones start over: the fifth beam takes the first of four.
    return `<path transform="rotate(${lean[i]} ${x} 0)" fill="url(#${id}${i % light.beams.length})" d="M${x - height * 0.012} -${height * 0.04}h${height * 0.024}L${x + spread} ${height * 1.05}H${x - spread}z"/>`;
  }).join('');
  return `<defs>${fades}</defs>${drawn}`;
}

export function dust(width, height, { number = 40, seed = 3 } = {}) {
  const roll = dice(seed);
  // The radius is a share of the height, so specks keep their look at any size: 0.8 to 2.6 at a
  // height of 1000.
  return `<g fill="#fff">${Array.from(
    { length: number },
    () =>
      `<circle cx="${roll(0, width).toFixed(0)}" cy="${roll(0, height * 0.75).toFixed(0)}" r="${(height * roll(0.0008, 0.0026)).toFixed(2)}" opacity="${roll(0.25, 0.8).toFixed(2)}"/>`,
  ).join('')}</g>`;
}

/** The rig under the ceiling, with a lamp above each beam. */
export function rig(width, height, { number = 5, seed = 7, sway = 0 } = {}) {
  const lean = leans(number, seed, sway);
  const bar = height * 0.02;
  const lamps = Array.from({ length: number }, (_, i) => {
    const x = (width * (i + 0.5)) / number;
    const r = height * 0.018;
    // The housing starts inside the bar, at 0.6 of its depth, so that a slight tilt opens no gap
    // between them.
    return `<g transform="rotate(${lean[i]} ${x} 0)"><path d="M${x - r} ${bar * 0.6}h${2 * r}l${r * 0.5} ${r * 2.6}h-${3 * r}z"/><ellipse cx="${x}" cy="${bar * 0.6 + r * 2.6}" rx="${r * 1.4}" ry="${r * 0.4}" fill="${colour.glow}"/></g>`;
  }).join('');
  return `<g fill="#0a0420"><rect width="${width}" height="${bar}"/>${lamps}</g>`;
}

/**
 * The top is a share of the height, not a length: 0.78 of 1000 puts the edge at 780. The ellipse
 * is measured by the depth left below, here 220, and spans 813 to 945, so the glow stays on the
 * floor.
 */
export function floor(width, height, tone, top = 0.78) {
  const y = height * top;
  return `<path fill="${tone}" d="M0 ${y}h${width}v${height - y}H0z"/><path fill="#fff" opacity=".12" d="M0 ${y}h${width}v${height * 0.008}H0z"/><ellipse cx="${width / 2}" cy="${y + (height - y) * 0.45}" rx="${width * 0.3}" ry="${(height - y) * 0.3}" fill="#fff" opacity=".1"/>`;
}

/** People seen from behind: rows of heads and shoulders, arms up, here and there a small light. */
export function crowd(width, height, { seed = 5, rows = 3, size = height * 0.24, tones, lamps = 4 } = {}) {
  const roll = dice(seed);
  const shades = tones ?? ['#2a1063', '#190843', '#0b0322'];
  let out = '';
  for (let row = 0; row < rows; row++) {
    const scale = size * (0.72 + row * 0.2);
    // Rows are painted from back to front, each larger than the one before. At a height of 1000
    // and a size of 240, the heads of three rows centre on about 640, 745 and 890 before each
    // person's own offset, so the front rows cover the bodies behind.
    const line = height - scale * (1.25 - row * 0.42) - (rows - 1 - row) * size * 0.3;
    const step = scale * 0.92;
    let people = '';
    let lit = '';
    // Starts up to half a step left of the picture and runs past its right edge, so neither side
    // is left bare. The size must be above 0: the loop advances by shares of it and wouldn't end
    // otherwise.
    for (let x = -step * roll(0, 0.5); x < width + step; x += step * roll(0.85, 1.15)) {
      const y = line + roll(-0.12, 0.16) * scale;
      const r = scale * roll(0.22, 0.26);
      people += `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${r.toFixed(1)}"/><path d="M${(x - scale * 0.52).toFixed(0)} ${height + 9}V${(y + scale * 0.62).toFixed(0)}q0-${(scale * 0.34).toFixed(0)} ${(scale * 0.52).toFixed(0)}-${(scale * 0.34).toFixed(0)}t${(scale * 0.52).toFixed(0)} ${(scale * 0.34).toFixed(0)}V${height + 9}z"/>`;
      if (roll() < 0.3) {
        const lean = roll(-0.22, 0.22) * scale;
        const side = roll() < 0.5 ? -1 : 1;
        const [fromX, fromY] = [x + side * scale * 0.38, y + scale * 0.5];
        const [handX, handY] = [fromX + lean, y - scale * roll(0.55, 0.85)];
        people += `<path stroke="${shades[row % shades.length]}" stroke-width="${(scale * 0.15).toFixed(1)}" stroke-linecap="round" d="M${fromX.toFixed(0)} ${fromY.toFixed(0)}L${handX.toFixed(0)} ${handY.toFixed(0)}"/><circle cx="${handX.toFixed(0)}" cy="${handY.toFixed(0)}" r="${(scale * 0.105).toFixed(1)}"/>`;
        // The lamps are shared by all rows, and the back row takes them first. Once none are left,
        // the second roll is skipped, so a different number of lamps also changes the people drawn
        // afterwards.
        if (lamps > 0 && roll() < 0.55) {
          lamps--;
          lit += `<circle cx="${handX.toFixed(0)}" cy="${(handY - scale * 0.12).toFixed(0)}" r="${(scale * 0.3).toFixed(0)}" fill="${colour.glow}" opacity=".22"/><circle cx="${handX.toFixed(0)}" cy="${(handY - scale * 0.12).toFixed(0)}" r="${(scale * 0.08).toFixed(1)}" fill="${colour.glow}"/>`;
        }
      }
    }
    // The lights come after the whole row, so that no neighbour covers them; the next row still
    // can.
    out += `<g fill="${shades[row % shades.length]}">${people}</g>${lit}`;
  }
  return out;
}

/** Notes, stars and product signs in the air, for the cheerful moments. */
export function confetti(width, height, { number }) {
  const roll = dice(11);
  const tones = [colour.lime, colour.pink, colour.yellow, '#4fc3f7', colour.white];
  return Array.from({ length: number }, (_, i) => {
    // All four values are rolled for a star too, though it has no use for the turn, so the choice
    // of shape doesn't shift later rolls.
    const [x, y, s, turn] = [roll(0, width), roll(0, height * 0.7), height * roll(0.008, 0.02), roll(0, 180)];
    const tone = tones[i % tones.length];
    return i % 4 === 0
      ? star(x, y, s, tone)
      : `<rect x="${(x - s / 2).toFixed(0)}" y="${(y - s / 3).toFixed(0)}" width="${s.toFixed(0)}" height="${(s * 0.6).toFixed(0)}" fill="${tone}" transform="rotate(${turn.toFixed(0)} ${x.toFixed(0)} ${y.toFixed(0)})"/>`;
  }).join('');
}

/**
 * Has to stand before props, whose templates read it while the module loads.
 */
const ink = '#140a2e';

/** Props stand on the point 0 0; 100 is about the height of a person. */
export const props = {
  mic: `<g fill="none" stroke="${ink}" stroke-width="5" stroke-linecap="round"><path d="M0 0v-66M-22 0h44"/></g><g transform="rotate(18 0 -72)"><rect x="-6" y="-78" width="12" height="24" rx="3" fill="${ink}"/><rect x="-11" y="-104" width="22" height="30" rx="11" fill="#e6ecf5"/><path stroke="#9aa7bd" stroke-width="2.500" d="M-11-94h22M-11-87h22M-11-80h22"/></g>`,
  amp: `<rect x="-42" y="-72" width="84" height="72" rx="7" fill="${ink}"/><rect x="-35" y="-52" width="70" height="45" rx="4" fill="#2b1a5c"/><g fill="${ink}" stroke="${colour.lilac}" stroke-width="3"><circle cx="-17" cy="-30" r="15"/><circle cx="17" cy="-30" r="15"/></g><g fill="${colour.lime}"><circle cx="-30" cy="-62" r="3"/><circle cx="-20" cy="-62" r="3"/><circle cx="-10" cy="-62" r="3"/></g><rect x="16" y="-65" width="18" height="6" rx="2" fill="${colour.pink}"/>`,
  speaker: `<rect x="-28" y="-130" width="56" height="130" rx="6" fill="${ink}"/><circle cx="0" cy="-96" r="18" fill="#2b1a5c"/><circle cx="0" cy="-96" r="8" fill="${colour.lilac}"/><circle cx="0" cy="-42" r="24" fill="#2b1a5c"/><circle cx="0" cy="-42" r="11" fill="${colour.lilac}"/>`,
  drum: `<path stroke="${colour.amber}" stroke-width="5" stroke-linecap="round" d="M-50-84-8-44M50-84 8-44"/><path fill="${ink}" d="M-40-38h80v20C40 4-40 4-40-18z"/><path fill="${colour.pink}" d="M-40-30c10 14 70 14 80 0v9C30-7-30-7-40-21z"/><ellipse cy="-38" rx="40" ry="14" fill="#fff"/><ellipse cy="-38" rx="33" ry="10" fill="#ffdbe7"/>`,
  kit: `<g fill="${colour.amber}"><ellipse cx="-66" cy="-88" rx="25" ry="5" transform="rotate(-10 -66 -88)"/><ellipse cx="66" cy="-88" rx="25" ry="5" transform="rotate(10 66 -88)"/></g><path stroke="${ink}" stroke-width="4" d="M-66-86V0M66-86V0"/><g fill="${colour.pink}"><rect x="-44" y="-86" width="36" height="24" rx="4"/><rect x="8" y="-86" width="36" height="24" rx="4"/><rect x="-64" y="-46" width="30" height="44" rx="5"/><rect x="34" y="-46" width="30" height="44" rx="5"/></g><g fill="#fff"><ellipse cx="-26" cy="-86" rx="18" ry="5"/><ellipse cx="26" cy="-86" rx="18" ry="5"/><ellipse cx="-49" cy="-46" rx="15" ry="4"/><ellipse cx="49" cy="-46" rx="15" ry="4"/></g><circle cy="-34" r="34" fill="${ink}"/><circle cy="-34" r="28" fill="#fff"/><path fill="${colour.purple}" d="m4-56-18 24H-3l-4 20 18-25H1z"/>`,
  guitar: onAStand(guitars.classic(colour.pink)),
  guitar2: onAStand(guitars.classic(colour.lime, colour.purple)),
  desk: `<path fill="${ink}" d="M-92 0-80-46h160L92 0z"/><path fill="#2b1a5c" d="m-82-6 9-34H73l9 34z"/><g fill="${colour.lilac}">${[-60, -40, -20, 0, 20, 40, 60].map((x, i) => `<rect x="${x - 1}" y="-36" width="2.500" height="26"/><rect x="${x - 5}" y="${-34 + ((i * 7) % 18)}" width="10" height="6" rx="2" fill="${i % 3 ? colour.lime : colour.pink}"/>`).join('')}</g>`,
};

/**
 * Has to be a function declaration, since props calls it further up while the module loads; a
 * const arrow function wouldn't exist yet.
 */
function onAStand(guitar) {
  // The transforms act from right to left: the guitar is shrunk, turned and then lifted by 34.
  // What points right in its drawing ends up pointing upwards, 8 degrees off the vertical.
  return `<path fill="none" stroke="${ink}" stroke-width="4" stroke-linecap="round" d="M-20 0 0-24 20 0"/><g transform="translate(0 -34) rotate(-82) scale(.72)">${guitar}</g>`;
}

/**
 * The prop's foot lands on x and y, and a flip of -1 mirrors it left to right without turning it
 * over. An amp at 500, 800 with scale 2 reaches up to 656.
 */
export const place = (prop, x, y, scale, flip = 1) =>
  `<g transform="translate(${x} ${y}) scale(${scale * flip} ${scale})">${props[prop]}</g>`;
