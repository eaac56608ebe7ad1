/*
 * Draws the pictures of tournaments as SVG text, from slides and posters to certificates and
 * thumbnails, and turns drawings into PNG. A frame with a coloured ground takes pieces such as
 * beams, a cup and lines of text, painted in the order given. Sample drawings are made once while
 * the module loads, and a thumbnail sets one of them into a card. Painted PNGs are kept in memory,
 * so the same drawing at the same width is painted once.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { paint } from '#local/http/painter';
import { type Tournament } from '#local/tournaments/events';
import { inZone } from '#local/world/clock';
import { escaped } from '#local/world/mail';

/**
 * Resolves the path like an import from this module, so it does not depend on the folder in which
 * the process was started.
 */
export const fontFile = (path: string): Buffer => readFileSync(createRequire(import.meta.url).resolve(path));

/** An A4 page, in points. */
export const sheet = { width: 595, height: 842 };

export const [night, purple, lime, pink, paper] = ['#170a2b', '#4a2984', '#c8d820', '#e91e63', '#fff'];

/**
 * Only the name is required, which lets the samples below be drawn without a real event.
 */
type Poster = Pick<Tournament, 'name'> & Partial<Tournament>;
/**
 * The colour comes from the event's form, which is stored as it was sent, so it is escaped before
 * it goes into an attribute. Without styles or a colour the ground is purple.
 */
const groundOf = (event: Poster) => escaped((event['styles'] as { bgColor?: string } | null)?.bgColor || purple);

/**
 * Content goes in as it is, so callers escape their own text. The width and height of the root
 * must stay side by side and come first, because the thumbnail replaces exactly that pair.
 */
export const svg = (width: number, height: number, ground: string, ...content: string[]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="Montserrat" font-weight="800" text-anchor="middle"><path d="M0 0h${width}v${height}H0z" fill="${ground}"/>${content.join('')}</svg>`;

/** A centred line of text, which gets smaller where it would be wider than `width`. */
export const line = (text: string, width: number, y: number, size: number, colour = paper) =>
  `<text x="${width / 2}" y="${y}" font-size="${Math.min(size, (width * 1.35) / text.length)}" fill="${colour}">${escaped(text)}</text>`;

export const beams = (width: number, height: number) =>
  [0.1, 0.3, 0.5, 0.7, 0.9]
    .map((at, i) => {
      // Draws the feet in towards the middle: a beam that starts at 0.1 of the width ends at 0.22,
      // as 0.5 - 0.4 × 0.7.
      const foot = (0.5 + (at - 0.5) * 0.7) * width;
      return `<path d="M${at * width - 6} 0h12L${foot + width / 9} ${height}H${foot - width / 9}z" fill="${i % 2 ? pink : paper}" opacity="${i % 2 ? 0.3 : 0.1}"/>`;
    })
    .join('');

/** A cup, 100 high at size 1, hanging from its rim's middle. */
export const trophy = (x: number, y: number, size: number, colour = lime, star = purple) =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="${colour}"><path d="M-30 10h-16c0 22 8 32 24 34M30 10h16c0 22-8 32-24 34" fill="none" stroke="${colour}" stroke-width="7" stroke-linejoin="round"/><path d="M-32 0h64v28c0 18-10 30-25 34v20h17v18h-48V82h17V62c-15-4-25-16-25-34z"/><path d="m0 12 5 11 12 1-9 8 3 12-11-7-11 7 3-12-9-8 12-1z" fill="${star}"/></g>`;

/**
 * Both days are taken in the event's own time zone, and the year is given once, as in "3 May to 14
 * May 2027".
 */
export function daysOf({ start, end, tzLocation }: Tournament): string {
  return `${inZone(start, tzLocation).format('D MMMM')} to ${inZone(end, tzLocation).format('D MMMM YYYY')}`;
}

/** A stage in the event's colours, for a slide or a post. */
export const hero = (event: Poster, words: string, width = 960, height = 540): string =>
  svg(
    width,
    height,
    groundOf(event),
    beams(width, height),
    trophy(width / 2, height * 0.12, height / 230),
    line(event.name, width, height * 0.74, 64),
    line(words, width, height * 0.86, 30, lime),
  );

export function poster(event: Poster, days: string): string {
  const { width, height } = sheet;
  // The beams end at 620, where the dark foot of 222 begins and fills the page to 842.
  return svg(
    width,
    height,
    groundOf(event),
    beams(width, 620),
    trophy(width / 2, 110, 2.8),
    line(event.name, width, 490, 52),
    line(days, width, 550, 24, lime),
    `<path d="M0 620h${width}v222H0z" fill="${night}"/>`,
    line('Every correct answer counts!', width, 715, 30),
    line('Play any game to score for your class.', width, 765, 18, lime),
  );
}

/** The sheet of a certificate. The name is later written at y = 500, the reason at 580 and the date at 660. */
export function certificate(event: Poster, reduced = false): string {
  const { width, height } = sheet;
  const ink = reduced ? night : groundOf(event);
  // The reduced sheet has no coloured band, only a dark cup with a paper star. That is why the
  // event's name below must change from paper to night, or it could not be seen.
  const head = reduced
    ? trophy(width / 2, 70, 1.6, night, paper)
    : `<path d="M0 0h${width}v330H0z" fill="${ink}"/>${beams(width, 330)}${trophy(width / 2, 70, 1.6)}`;
  // Each rule lies 15 below the baseline of the text that is written on it later.
  const rules = [515, 595, 675].map((y) => `<path d="M90 ${y}h415" stroke="${ink}" opacity=".4"/>`);
  return svg(
    width,
    height,
    paper,
    head,
    line(event.name, width, 292, 34, reduced ? night : paper),
    line('CERTIFICATE', width, 400, 44, ink),
    line('awarded to', width, 436, 16, ink),
    ...rules,
    line('Every correct answer counts!', width, 770, 20, ink),
    `<rect x="18" y="18" width="${width - 36}" height="${height - 36}" rx="12" fill="none" stroke="${reduced ? night : lime}" stroke-width="4"/>`,
  );
}

/**
 * Grey bars stand in for the text. A length of 0 draws nothing but still takes its 50 points,
 * which makes the gap between paragraphs.
 */
const letter = (title: string) =>
  svg(
    sheet.width,
    sheet.height,
    paper,
    line(title, sheet.width, 140, 60, purple),
    ...[420, 455, 380, 0, 455, 440, 455, 260, 0, 455, 330].map(
      (length, i) => `<rect x="70" y="${220 + i * 50}" width="${length}" height="18" rx="9" fill="#d9d2e8"/>`,
    ),
  );

const example = { name: 'Tournament' };
/**
 * Filled while the module loads, so it has to stay below the constants that it calls, such as hero
 * and letter.
 */
const samples = new Map([
  ['poster', ['Poster', poster(example, 'Ready, steady, play')]],
  ['slideshow', ['Slideshow', hero(example, 'Is your school ready?')]],
  ['social-pack', ['Social Media Pack', hero(example, 'We are taking part!', 600, 600)]],
  ['certificate', ['Blank Certificate', certificate(example)]],
  ['terms', ['Terms and Conditions', letter('Terms')]],
  ['parent-letter', ['Parent Letter', letter('Dear parents')]],
  ['press-release', ['Press Release', letter('NEWS')]],
] as [string, [string, string]][]);

/** The picture on the card of a download: a sample of it over its name. */
export function thumbnail(resource: string): string | undefined {
  // An unknown resource gives an empty list, so both parts are undefined and there is no
  // thumbnail.
  const [title, sample] = samples.get(resource) ?? [];
  if (!title || !sample) return undefined;
  // Without the g flag only the first match changes, which is the size of the root. Its viewBox
  // stays, so the sample scales to fit: an A4 page becomes about 266 by 376, centred in the space
  // of 280.
  const small = sample.replace(/width="\d+" height="\d+"/, 'x="20" y="24" width="280" height="376"');
  return svg(
    320,
    494,
    night,
    beams(320, 424),
    small,
    `<path d="M0 424h320v70H0z" fill="${purple}"/>`,
    line(title, 320, 468, 24),
  );
}

/**
 * Holds promises and not finished pictures, so requests that come while a picture is being painted
 * wait for the same one.
 */
const painted = new Map<string, Promise<Uint8Array>>();

export function png(drawing: string, width: number): Promise<Uint8Array> {
  // A drawing begins with a tag and not a digit, so the width in front of it cannot run into it.
  const key = width + drawing;
  if (!painted.has(key)) {
    painted.set(
      key,
      paint(drawing, width, [
        new Uint8Array(fontFile('@expo-google-fonts/montserrat/800ExtraBold/Montserrat_800ExtraBold.ttf')),
      ]),
    );
  }
  // Callers with the same key share one array, so they must not change its bytes.
  return painted.get(key)!;
}
