/**
 * Writes the fonts that documents embed to public/assets/fonts/, cut down to the scripts that each is there for: the
 * writer of PDF files goes through all of a font for every document, which takes minutes for a school's certificates.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import subsetFont from 'subset-font';

const letters = (...ranges) =>
  ranges.flatMap(([first, last]) =>
    Array.from({ length: last - first + 1 }, (_, at) => String.fromCodePoint(first + at)),
  );

const western = letters([0x20, 0x17f], [0x2010, 0x2026], [0x20ac, 0x20ac], [0x2122, 0x2122]);
/** Latin letters, also those of Vietnamese, Romanian, Azerbaijani and Welsh. */
const latin = [...western, ...letters([0x1ea0, 0x1ef9], [0x218, 0x21b], [0x1e80, 0x1e85]), ...'ƠơƯưƏəʻʼ'];
const cyrillic = [...latin, ...letters([0x400, 0x45f], [0x490, 0x491])];
const greekAndArabic = [
  ...western,
  ...letters([0x386, 0x3ce], [0x60c, 0x6d5], [0x200c, 0x200c], [0xfb56, 0xfbff], [0xfe80, 0xfefc]),
];

const fonts = {
  'anton.ttf': ['@expo-google-fonts/anton/400Regular/Anton_400Regular.ttf', latin],
  'Boogaloo-Regular.ttf': ['@expo-google-fonts/boogaloo/400Regular/Boogaloo_400Regular.ttf', latin],
  'Montserrat-Regular.ttf': ['@expo-google-fonts/montserrat/400Regular/Montserrat_400Regular.ttf', cyrillic],
  'Montserrat-Bold.ttf': ['@expo-google-fonts/montserrat/700Bold/Montserrat_700Bold.ttf', cyrillic],
  'DejaVuSans.ttf': ['dejavu-fonts-ttf/ttf/DejaVuSans.ttf', greekAndArabic],
  'DejaVuSans-Bold.ttf': ['dejavu-fonts-ttf/ttf/DejaVuSans-Bold.ttf', greekAndArabic],
};

const folder = new URL('../public/assets/fonts/', import.meta.url);
await mkdir(folder, { recursive: true });
for (const [name, [source, kept]] of Object.entries(fonts)) {
  const whole = await readFile(new URL(`../node_modules/${source}`, import.meta.url));
  const cut = await subsetFont(whole, kept.join(''), {
    targetFormat: 'truetype',
    noLayoutClosure: true,
    noHinting: true,
  });
  await writeFile(new URL(name, folder), cut);
}
