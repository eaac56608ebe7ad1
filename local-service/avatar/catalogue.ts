import * as draw from '#local/avatar/drawing';

/** One thing that an avatar can wear, with its drawing in a 300 by 300 box. */
export interface AvatarItem {
  readonly id: number;
  readonly name: string;
  readonly coins: number;
  /** what is drawn; the picture's file is named after the item's id */
  readonly art: string;
  /** a second layer in front of everything that is worn */
  readonly extraArt?: string;
  readonly depth2: number;
  readonly tag: string;
  readonly mainCategory: string;
  readonly subCategory: string;
}

interface Slot {
  readonly mainCategory: string;
  readonly subCategory: string;
  readonly depth2: number;
  readonly tag?: string;
}

const slots = {
  skin: { mainCategory: 'Head', subCategory: 'Skin', depth2: 10 },
  eyes: { mainCategory: 'Head', subCategory: 'Eyes', depth2: 40 },
  mouth: { mainCategory: 'Head', subCategory: 'Mouth', depth2: 41 },
  hair: { mainCategory: 'Head', subCategory: 'Hair', depth2: 5 },
  hat: { mainCategory: 'Accessories', subCategory: 'Hats', depth2: 120 },
  glasses: { mainCategory: 'Accessories', subCategory: 'Glasses', depth2: 110 },
  headphones: { mainCategory: 'Accessories', subCategory: 'Headphones', depth2: 115 },
  top: { mainCategory: 'Clothing', subCategory: 'Tops', depth2: 30 },
  bottom: { mainCategory: 'Clothing', subCategory: 'Bottoms', depth2: 20 },
  shoes: { mainCategory: 'Clothing', subCategory: 'Shoes', depth2: 25 },
  guitar: { mainCategory: 'Instruments', subCategory: 'Guitar', depth2: 80 },
  drumsticks: { mainCategory: 'Instruments', subCategory: 'Drums', depth2: 81 },
  microphone: { mainCategory: 'Instruments', subCategory: 'Microphones', depth2: 82 },
  background: { mainCategory: 'Background', subCategory: 'Background', depth2: 0, tag: 'Background' },
  foreground: { mainCategory: 'Background', subCategory: 'Foreground', depth2: 300, tag: 'Foreground' },
  poster: { mainCategory: 'Poster', subCategory: 'Banners', depth2: 1, tag: 'Poster' },
} as const satisfies Record<string, Slot>;

/** The client draws an item's second layer so much further in front. */
const extraDepth = 100;

/** The numbers stay as they are: avatars name their items by them. */
function item(id: number, slot: keyof typeof slots, name: string, coins: number, art: draw.Art): AvatarItem {
  const base = { id, name, coins, tag: 'Wearable', ...slots[slot] };
  if (typeof art === 'string') return { ...base, art };
  if (!art.back) return { ...base, art: art.front, depth2: base.depth2 + extraDepth };
  return { ...base, art: art.back, extraArt: art.front };
}

const { colour } = draw;

export const catalogue: readonly AvatarItem[] = [
  item(1, 'skin', 'Honey', 0, draw.body('#e9a97c')),
  item(2, 'skin', 'Peach', 0, draw.body('#f6cfae')),
  item(3, 'skin', 'Chestnut', 0, draw.body('#8a5a3c')),
  item(4, 'skin', 'Amber', 0, draw.body('#c98a5e')),
  item(5, 'skin', 'Cocoa', 0, draw.body('#5c3a28')),
  item(6, 'skin', 'Martian', 900, draw.body('#8fce6a')),

  item(29, 'eyes', 'Bright eyes', 0, draw.eyes.round),
  item(30, 'eyes', 'Happy eyes', 80, draw.eyes.happy),
  item(31, 'eyes', 'Wink', 120, draw.eyes.wink),
  item(32, 'eyes', 'Starry eyes', 350, draw.eyes.stars),
  item(33, 'eyes', 'Sleepy eyes', 90, draw.eyes.sleepy),

  item(40, 'mouth', 'Smile', 0, draw.mouths.smile),
  item(41, 'mouth', 'Big grin', 80, draw.mouths.grin),
  item(42, 'mouth', 'Singing', 150, draw.mouths.singing),
  item(43, 'mouth', 'Cheeky', 200, draw.mouths.cheeky),

  item(19, 'hair', 'Quiff', 0, draw.hair.quiff('#4a2a1a')),
  item(20, 'hair', 'Violet quiff', 260, draw.hair.quiff(colour.violet)),
  item(21, 'hair', 'Long and dark', 0, draw.hair.long('#2a1a14')),
  item(22, 'hair', 'Long and fair', 0, draw.hair.long('#e3b34a')),
  item(23, 'hair', 'Long and pink', 300, draw.hair.long(colour.pink)),
  item(24, 'hair', 'Curls', 0, draw.hair.curls('#3a221a')),
  item(25, 'hair', 'Copper curls', 180, draw.hair.curls('#c5622d')),
  item(26, 'hair', 'Spikes', 240, draw.hair.spikes(colour.yellow)),
  item(27, 'hair', 'Mohawk', 600, draw.hair.mohawk(colour.lime)),
  item(28, 'hair', 'Buns', 220, draw.hair.buns('#6b3fa0')),
  item(49, 'hair', 'Tev’s quiff', 750, draw.hair.quiff(colour.purple)),

  item(60, 'hat', 'Lime cap', 320, draw.hats.cap(colour.lime)),
  item(61, 'hat', 'Pink cap', 320, draw.hats.cap(colour.pink)),
  item(62, 'hat', 'Beanie', 280, draw.hats.beanie(colour.teal)),
  item(63, 'hat', 'Crown', 2500, draw.hats.crown),
  item(64, 'hat', 'Top hat', 900, draw.hats.topHat),
  item(55, 'glasses', 'Stage shades', 400, draw.glasses.shades(colour.ink)),
  item(56, 'glasses', 'Star glasses', 700, draw.glasses.stars(colour.yellow)),
  item(57, 'glasses', 'Round glasses', 240, draw.glasses.round(colour.blue)),
  item(65, 'headphones', 'Pink headphones', 500, draw.headphones(colour.pink)),
  item(66, 'headphones', 'Blue headphones', 500, draw.headphones(colour.blue)),

  item(71, 'top', 'Purple tee', 0, draw.tops.tee(colour.violet)),
  item(72, 'top', 'Lime tee', 120, draw.tops.tee(colour.lime)),
  item(73, 'top', 'Star tee', 260, draw.tops.star(colour.blue, colour.yellow)),
  item(74, 'top', 'Bolt hoodie', 480, draw.tops.hoodie(colour.pink, colour.yellow)),
  item(75, 'top', 'Striped jumper', 300, draw.tops.stripes(colour.white, colour.red)),
  item(202, 'top', 'Tour jacket', 1200, draw.tops.jacket(colour.ink, colour.lime)),
  item(203, 'top', 'Golden jacket', 2800, draw.tops.jacket(colour.amber, colour.white)),

  item(50, 'bottom', 'Jeans', 0, draw.bottoms.trousers('#2f5fa8')),
  item(51, 'bottom', 'Black jeans', 140, draw.bottoms.trousers('#2a2438')),
  item(52, 'bottom', 'Shorts', 110, draw.bottoms.shorts(colour.orange)),
  item(53, 'bottom', 'Pleated skirt', 160, draw.bottoms.skirt(colour.red)),
  item(216, 'bottom', 'Stage trousers', 800, draw.bottoms.trousers(colour.purple)),

  item(37, 'shoes', 'Trainers', 0, draw.shoes(colour.white, colour.pink)),
  item(38, 'shoes', 'Lime trainers', 150, draw.shoes(colour.lime, colour.ink)),
  item(39, 'shoes', 'Boots', 280, draw.shoes(colour.ink, colour.grey)),

  item(282, 'guitar', 'Lightning guitar', 1500, draw.guitar(colour.lime, colour.ink)),
  item(283, 'guitar', 'Red guitar', 900, draw.guitar(colour.red, colour.white)),
  item(284, 'guitar', 'Midnight guitar', 1100, draw.guitar(colour.navy, colour.yellow)),
  item(285, 'drumsticks', 'Drumsticks', 450, draw.drumsticks),
  item(286, 'microphone', 'Microphone', 500, draw.microphone(colour.grey)),
  item(287, 'microphone', 'Golden microphone', 1900, draw.microphone(colour.amber)),

  item(76, 'background', 'Purple stage', 0, draw.backgrounds.stage(colour.ground, colour.violet)),
  item(77, 'background', 'Pink stage', 200, draw.backgrounds.stage('#6a0f3a', colour.pink)),
  item(78, 'background', 'Night sky', 350, draw.backgrounds.night),
  item(79, 'background', 'Sunset', 350, draw.backgrounds.sunset),
  item(80, 'background', 'Disco', 650, draw.backgrounds.disco),
  item(81, 'foreground', 'Confetti', 550, draw.confetti),
  item(82, 'poster', 'Tour banner', 400, draw.banner(colour.pink)),
  item(83, 'poster', 'Winner’s banner', 1000, draw.banner(colour.amber)),
];

export const itemsById: ReadonlyMap<number, AvatarItem> = new Map(catalogue.map((entry) => [entry.id, entry]));

/** Nobody goes without these. */
const needed: readonly string[] = ['Skin', 'Eyes', 'Mouth', 'Tops', 'Bottoms', 'Background'];
export const isRemovable = (id: number): boolean => !needed.includes(itemsById.get(id)?.subCategory ?? '');

export const avatarName = (ids: readonly number[]): string => `avatar_${ids.join('-')}.png`;
export const wornItems = (avatar: string): number[] => (avatar.match(/\d+/g) ?? []).map(Number);
export const defaultAvatar = avatarName([76, 1, 29, 40, 19, 71, 50, 37]);
