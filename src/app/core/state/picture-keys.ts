/** A key of the picture PIN pad. All pictures lie in assets/pin/; the white faces are for high contrast. */
export interface KeypadControlKey {
  name: string;
  up_image: string;
  down_image: string;
  white_up_image: string;
  white_down_image: string;
}

export interface KeypadKey extends KeypadControlKey {
  num: number;
  /** The animal by itself, and the colour behind it (none in high contrast). */
  image: string;
  colour: string;
}

const faces = (file: string) => ({
  up_image: `${file}-up-key.svg`,
  down_image: `${file}-down-key.svg`,
  white_up_image: `${file}-up-white-key.svg`,
  white_down_image: `${file}-down-white-key.svg`,
});

/** The last entry is for a picture that isn't named after its key: the donkey's shows a unicorn. */
const animals: readonly (readonly [name: string, red: number, green: number, blue: number, image?: string])[] = [
  ['Panda', 112, 111, 111],
  ['Dog', 238, 115, 2],
  ['Zebra', 24, 171, 228],
  ['Sheep', 190, 25, 34],
  ['Lion', 153, 51, 204],
  ['Crocodile', 15, 141, 54],
  ['Cat', 147, 95, 55],
  ['Donkey', 216, 44, 135, 'unicorn.svg'],
  ['Elephant', 45, 46, 130],
  ['Tortoise', 22, 170, 174],
];

/** The keys in the order of the digits that they stand for. */
export const keypadKeys: readonly KeypadKey[] = animals.map(([name, red, green, blue, image], num) => ({
  num,
  name,
  ...faces(`${num}-${name.toLowerCase()}`),
  image: image ?? `${name.toLowerCase()}.svg`,
  colour: `rgba(${red}, ${green}, ${blue}, 0.88)`,
}));

export const deleteKey: KeypadControlKey = { name: 'Delete', ...faces('delete') };
export const enterKey: KeypadControlKey = { name: 'Enter', ...faces('enter') };

/** The keys of a PIN, digit by digit. */
export const pinKeys = (pin: string | number | null | undefined): KeypadKey[] =>
  [...String(pin ?? '')].flatMap((digit) => keypadKeys[Number(digit)] ?? []);
