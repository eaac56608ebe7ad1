// The band: eleven characters made of the avatars' parts, each with a face, clothes and a pose of its own.
import { bottoms, cape, head as skull, prints, shoes, tops, trunk } from '#local/avatar/drawing/body';
import { eyes, glasses, mouths } from '#local/avatar/drawing/face';
import { hair, hats, headphones } from '#local/avatar/drawing/hair';
import { guitars, handheld, inBothHands, inRightHand, strummed } from '#local/avatar/drawing/instruments';
import { colour } from '#local/avatar/drawing/pen';
import { avatarPose, poseOf } from '#local/avatar/drawing/pose';
import { dressed } from '#local/avatar/figure';

const { amber, blue, coal, denim, green, lime, navy, orange, pink, purple } = colour;
const { red, rose, silver, sky, teal, violet, white, wood, yellow } = colour;
/**
 * A dark brown rather than full black. The characters use it for hair only.
 */
const black = '#3b2a2c';

/** `tilt` is the head's and `lean` the whole figure's, in degrees; `accent` is the colour of the character's badges. */
export const characters = {
  Tev: {
    accent: lime,
    skin: '#e9a97c',
    face: { hair: hair.quiff(purple), eyes: eyes.round(), mouth: mouths.grin },
    clothes: {
      top: tops.jacket(coal, lime),
      bottom: bottoms.trousers(purple, lime),
      shoes: shoes.trainers(white, pink),
    },
    instrument: strummed(guitars.arrow(lime)),
    pose: poseOf(['hip', 'high'], ['fist', 'fist'], ['wide', 'wide']),
    tilt: -5,
  },
  Air: {
    accent: blue,
    skin: '#f9d5b8',
    face: { hair: hair.long(sky), eyes: eyes.happy, mouth: mouths.singing },
    clothes: {
      top: tops.tee(blue, prints.note(white)),
      bottom: bottoms.skirt(white),
      shoes: shoes.trainers(blue, white),
    },
    instrument: inRightHand(handheld.microphone(silver), -38),
    pose: poseOf(['out', 'flexed'], ['open', 'fist']),
    tilt: 7,
  },
  Alto: {
    accent: orange,
    skin: '#9a6642',
    face: { hair: hair.afro(black), eyes: eyes.round(), mouth: mouths.beam },
    clothes: {
      top: tops.dungarees(denim, orange),
      bottom: bottoms.shorts(denim),
      shoes: shoes.trainers(orange, white),
    },
    instrument: inBothHands(handheld.stick(wood), -24, 30),
    pose: poseOf(['up', 'high'], ['fist', 'fist'], ['wide', 'straight']),
    tilt: 4,
  },
  Dazzle: {
    accent: yellow,
    skin: '#f1bf98',
    face: { hair: hair.buns(pink), eyes: eyes.wink, mouth: mouths.grin },
    clothes: {
      top: tops.tee(yellow, prints.heart(pink)),
      bottom: bottoms.tutu(rose),
      shoes: shoes.trainers(pink, yellow),
    },
    instrument: strummed(guitars.star(amber, yellow)),
    pose: poseOf(['hip', 'flexed'], ['fist', 'fist'], ['straight', 'kick']),
    tilt: -8,
  },
  Electra: {
    accent: violet,
    skin: '#c98a5e',
    face: { hair: hair.spikes(yellow), eyes: eyes.lashes(green), mouth: mouths.smirk },
    clothes: {
      top: tops.jacket(violet, yellow, coal),
      bottom: bottoms.skirt(coal),
      shoes: shoes.trainers(violet, yellow),
    },
    instrument: strummed(guitars.classic(pink)),
    pose: poseOf(['hip', 'flexed'], ['fist', 'fist'], ['wide', 'wide']),
    tilt: 6,
  },
  Groove: {
    accent: green,
    skin: '#74492f',
    face: { hair: hair.locs(black), headphones: headphones(lime), eyes: eyes.sideways, mouth: mouths.smile },
    clothes: { top: tops.hoodie(green), bottom: bottoms.trousers(amber), shoes: shoes.trainers(white, green) },
    instrument: strummed(guitars.keytar(red)),
    pose: poseOf(['hip', 'flexed'], ['fist', 'fist'], ['straight', 'wide']),
    tilt: -6,
  },
  Pop: {
    accent: pink,
    skin: '#f8d5b8',
    face: { hair: hair.bob(red), glasses: glasses.round(teal), eyes: eyes.round(green), mouth: mouths.gap },
    clothes: { top: tops.stripes(white, pink), bottom: bottoms.shorts(teal), shoes: shoes.skates(yellow, pink) },
    instrument: inRightHand(handheld.tambourine(pink), 24),
    pose: poseOf(['out', 'wave'], ['open', 'fist'], ['kick', 'straight']),
    tilt: -6,
    lean: 4,
  },
  Spark: {
    accent: red,
    skin: '#b0764e',
    face: { hair: hair.mohawk(orange), eyes: eyes.determined(), mouth: mouths.cheeky },
    clothes: {
      top: tops.tee(red, prints.bolt(yellow)),
      bottom: bottoms.trousers(coal, red),
      shoes: shoes.boots(red, white),
    },
    instrument: strummed(guitars.classic(blue)),
    pose: poseOf(['hip', 'high'], ['fist', 'fist'], ['straight', 'kick']),
    tilt: 5,
    lean: -4,
  },
  Star: {
    accent: amber,
    skin: '#f3c6a2',
    face: { hair: hair.curls('#8a5229'), eyes: eyes.lashes(blue), mouth: mouths.grin },
    clothes: {
      wings: cape(violet),
      top: tops.tee(amber, prints.star(white)),
      bottom: bottoms.trousers(teal),
      shoes: shoes.trainers(amber, white),
    },
    instrument: inRightHand(handheld.microphone(amber)),
    pose: poseOf(['up', 'flexed'], ['open', 'fist'], ['wide', 'wide']),
    tilt: 5,
  },
  Vibe: {
    accent: teal,
    skin: '#74492f',
    face: { hair: hair.plaits(black, yellow), hat: hats.beanie(teal), eyes: eyes.lashes(), mouth: mouths.beam },
    clothes: { top: tops.rainbow, bottom: bottoms.trousers(teal, white), shoes: shoes.trainers(pink, white) },
    instrument: inBothHands(handheld.maraca(orange), -30, 26),
    pose: poseOf(['out', 'wave'], ['fist', 'fist'], ['straight', 'bent']),
    tilt: -5,
  },
  Vorx: {
    accent: navy,
    skin: '#d79a6d',
    face: {
      hair: hair.crop(black),
      hat: hats.cap(lime),
      glasses: glasses.shades(white),
      eyes: eyes.round(),
      mouth: mouths.smirk,
    },
    clothes: {
      top: tops.hoodie(navy, prints.times(lime)),
      bottom: bottoms.shorts(silver, lime),
      shoes: shoes.trainers(lime, white),
    },
    instrument: inRightHand(handheld.microphone(red), -30),
    pose: poseOf(['wave', 'flexed'], ['fist', 'fist'], ['wide', 'straight']),
    tilt: 7,
  },
};

/** A head in a 100 by 100 box, looking at you. */
export function head(name) {
  // `name` has to be a key of `characters`; any other throws here, because undefined cannot be
  // taken apart.
  const { skin, face } = characters[name];
  // Tilt, clothes and instrument are left out, and the shared `avatarPose` replaces the
  // character's own, so that the face is upright. The skull alone serves as the skin, without
  // `trunk`. The transform takes the avatars' x = 150 to 0.56 * 150 - 34 = 50, the middle of the
  // box; what lies at about 61 to 239 across and 4 to 182 down falls within it.
  return `<g transform="translate(-34 -2) scale(.56)">${dressed({ skin: { whole: skull(skin) }, ...face }, avatarPose)}</g>`;
}

/** A gesture with empty hands; one on the hip is a fist. */
const gesture = (arms) =>
  poseOf(
    arms,
    arms.map((arm) => (arm === 'hip' ? 'fist' : 'open')),
    ['wide', 'straight'],
  );

/**
 * A member of the band, head to shoe, in a 300 by 300 box: playing, or with the arms of `pose` and no instrument.
 * @param pose the left and the right arm, by the names of `arms` in the avatars' pose.ts
 */
export function figure(name, { pose: arms } = {}) {
  // Both the option and the character have a `pose`, so they get other names: `arms` is the
  // gesture asked for, `playing` the character's own. Only some characters give a `lean`; the
  // others stand at 0.
  const { skin, face, clothes, instrument, pose: playing, tilt, lean = 0 } = characters[name];
  // `arms` decides more than the pose: below, it also drops the instrument and the lean. For
  // ['hip', 'up'], `gesture` makes the left hand a fist and leaves the right one open.
  const pose = arms ? gesture(arms) : playing;
  // Skull and face parts all turn around the same point, (150, 156), so that they stay together. A
  // part may lack `whole` or `front`; undefined is then passed on as it is, since a group around
  // it would contain the word undefined.
  const tilted = (shapes) => shapes && `<g transform="rotate(${tilt} 150 156)">${shapes}</g>`;
  // `trunk` takes the skin first and then the pose, so the pose has to be settled before this. The
  // skull is joined to `whole` below, while `front` goes on unchanged.
  const { whole, front } = trunk(skin)(pose);
  // Each key is a slot for `dressed`. The face parts are rebuilt one by one to tilt with the
  // skull, so each must be an object with `whole` or `front`; the clothes pass unchanged, as the
  // body does not tilt. With `arms` the spread of false adds nothing, and the slot `guitar` stays
  // away. In `skin` the trunk precedes the skull, so that the head lies over it.
  const outfit = {
    ...Object.fromEntries(
      Object.entries(face).map(([slot, art]) => [slot, { whole: tilted(art.whole), front: tilted(art.front) }]),
    ),
    ...clothes,
    ...(!arms && { guitar: instrument }),
    skin: { whole: whole + tilted(skull(skin)), front },
  };
  // The transform works from right to left: the figure grows by 4 %, is moved so that x = 150
  // stays in place (150 * 1.04 - 6 = 150), and then leans around (150, 200). With a gesture it
  // stands upright, whatever the character's `lean`.
  return `<g transform="rotate(${arms ? 0 : lean} 150 200) translate(-6 -3) scale(1.04)">${dressed(outfit, pose)}</g>`;
}
