import type { Prop } from '#app/kit/avatar/prop-catalogue.service';

type Style = Record<string, string>;

/**
 * The styles that show a part of a picture. `width` is in per cent of the tile, `left` and `up` in per cent of the
 * picture, and `down` says how far down the part lies.
 */
const frame = (width: number, left: number, down: number, up = 0): Style => ({
  'inline-size': `${width}%`,
  transform: `translate(${-left}%, ${-up}%)`,
  'object-position': `50% ${down}%`,
});

const framings: Record<string, Style | undefined> = {
  'Head/Skin': { transform: 'scale(20)' },
  'Head/Eyes': frame(300, 34, 15),
  'Head/Mouth': frame(500, 40, 35),
  'Head/Nose': frame(500, 40, 30),
  'Head/Hair': frame(200, 25, 0),
  'Head/facialHair': frame(300, 34, 30),
  'Head/Makeup': frame(200, 25, 15),
  'Clothing/Tops': frame(250, 38, 60),
  'Clothing/Bottoms': frame(150, 10, 105),
  'Clothing/Glasses': frame(250, 33, 15),
  'Clothing/Accessories': frame(250, 33, 35),
  'Instruments/Guitar': frame(160, 40, 30),
  'Instruments/Microphone': frame(180, 50, 55),
  'Instruments/Drumsticks': frame(200, 50, 40),
  'Poster/Banners': frame(100, 0, 110, 10),
};

/**
 * Finds the styles that bring an item into view. Its picture is as large as the whole avatar, and items of one kind
 * always lie in the same part of it.
 */
export const framingOf = ({ mainCategory, subCategory }: Prop): Style =>
  framings[`${mainCategory}/${subCategory}`] ?? {};
