import { type Drawing, type Pose, drawn } from '#local/avatar/drawing/pose';

export interface Slot {
  readonly mainCategory: string;
  readonly subCategory: string;
  /** Items with a larger one lie in front. */
  readonly depth2: number;
  readonly tag?: string;
  /** Only one item can be worn of all slots with the same place: two hands hold only one instrument. */
  readonly place?: string;
}

export const slots = {
  background: { mainCategory: 'Background', subCategory: 'Background', depth2: 0, tag: 'Background' },
  poster: { mainCategory: 'Poster', subCategory: 'Banners', depth2: 1, tag: 'Poster' },
  wings: { mainCategory: 'Accessories', subCategory: 'Wings', depth2: 3 },
  hair: { mainCategory: 'Head', subCategory: 'Hair', depth2: 5 },
  hat: { mainCategory: 'Accessories', subCategory: 'Hats', depth2: 9 },
  skin: { mainCategory: 'Head', subCategory: 'Skin', depth2: 10 },
  bottom: { mainCategory: 'Clothing', subCategory: 'Bottoms', depth2: 20 },
  shoes: { mainCategory: 'Clothing', subCategory: 'Shoes', depth2: 25 },
  top: { mainCategory: 'Clothing', subCategory: 'Tops', depth2: 30 },
  award: { mainCategory: 'Accessories', subCategory: 'Awards', depth2: 35 },
  eyes: { mainCategory: 'Head', subCategory: 'Eyes', depth2: 40 },
  mouth: { mainCategory: 'Head', subCategory: 'Mouth', depth2: 41 },
  pet: { mainCategory: 'Accessories', subCategory: 'Pets', depth2: 70 },
  guitar: { mainCategory: 'Instruments', subCategory: 'Guitar', depth2: 80, place: 'hands' },
  drums: { mainCategory: 'Instruments', subCategory: 'Drums', depth2: 81, place: 'hands' },
  microphone: { mainCategory: 'Instruments', subCategory: 'Microphones', depth2: 82, place: 'hands' },
  glasses: { mainCategory: 'Accessories', subCategory: 'Glasses', depth2: 107 },
  headphones: { mainCategory: 'Accessories', subCategory: 'Headphones', depth2: 108 },
  foreground: { mainCategory: 'Background', subCategory: 'Foreground', depth2: 300, tag: 'Foreground' },
} as const satisfies Record<string, Slot>;

export type SlotName = keyof typeof slots;

/** The client draws an item's second layer by so much further in front than its first. */
const extraDepth = 100;

/** One drawing of a whole outfit, in the order in which the client lays its pictures. */
export function dressed(outfit: Partial<Record<SlotName, Drawing>>, pose: Pose): string {
  return Object.entries(outfit)
    .flatMap(([slot, drawing]) => {
      const { depth2 } = slots[slot as SlotName];
      const { whole, front = '' } = drawn(drawing, pose);
      return [
        { depth: depth2, shapes: whole },
        { depth: depth2 + extraDepth, shapes: front },
      ];
    })
    .sort((one, other) => one.depth - other.depth)
    .map(({ shapes }) => shapes)
    .join('');
}
