/*
 * Draws printable A4 pages as SVG text and lists them by name and group. A page is a join of
 * strings in painting order, so what comes later covers what came before. Builders that need
 * content of their own, such as the one for numbered steps, take it first and return a function of
 * the name, so an entry's page is drawn only when its draw is called.
 */
import { ResourceGroup } from '#app/core/net/endpoints/resources/resource-card';
import { beams, lime, line, night, paper, pink, purple, sheet, svg, trophy } from '#local/tournaments/artwork';

export interface Printable {
  readonly name: string;
  readonly group: ResourceGroup;
  /**
   * In the list below it is set on the entries whose page is the still with a play sign; the
   * others leave it out.
   */
  readonly isVideo?: boolean;
  /** Draws the A4 page, which is also used for the thumbnail. */
  draw(name: string): string;
}

const { width, height } = sheet;
const oneToTwelve = Array.from({ length: 12 }, (_, index) => index + 1);
const box = (x: number, y: number, w: number, h: number, fill: string) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="5" fill="${fill}"/>`;
/**
 * The words go in unescaped, so they must hold no markup characters; here they are numbers and
 * sums. x is the middle of the text, because svg anchors text there, and y is its baseline.
 */
const text = (words: string | number, x: number, y: number, size: number, fill = night) =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}">${words}</text>`;
const rule = (y: number) => box(110, y, width - 220, 2, purple);

/**
 * The band takes the top 140 points, so content has to start below that.
 */
const headed = (name: string, ...content: string[]) =>
  svg(width, height, paper, `<path d="M0 0h${width}v140H0z" fill="${purple}"/>`, line(name, width, 86, 44), ...content);

/**
 * The colour is both the ground and the star, so the star looks cut out of the cup. The paper
 * panel must come before the lines that stand on it.
 */
const award = (reason: string, colour: string) => (name: string) =>
  svg(
    width,
    height,
    colour,
    beams(width, height),
    trophy(width / 2, 70, 2, lime, colour),
    line(name, width, 350, 52),
    box(60, 400, width - 120, 370, paper),
    line('is awarded to', width, 460, 20, purple),
    rule(550),
    line(reason, width, 610, 20, purple),
    rule(700),
    line('Teacher and date', width, 730, 14, purple),
  );

/** A square of twelve by twelve products with the factors along its edges. Without the products it is a worksheet. */
const square = (order: number[], solved: boolean) => (name: string) =>
  headed(
    name,
    ...[0, ...order].flatMap((row, y) =>
      [0, ...order].map((_, x) => {
        // Index 0 is the edge and gives 0, hence the x - 1. A worksheet has its top edge in
        // reverse: the order 7, 2 … 4, 10 runs down the side from 7 and along the top from 10.
        // toReversed copies, so the order itself stays as it is.
        const column = x && (solved ? order : order.toReversed())[x - 1]!;
        const [left, top, edge] = [44 + x * 39, 200 + y * 44, !x || !y];
        // On an edge at least one factor is 0, so the sum is the other one: 7 + 0 shows 7. In the
        // corner 0 + 0 is falsy and gives the sign.
        const value = edge ? row + column || '×' : solved ? row * column : '';
        const fill = edge ? purple : solved && row === column ? lime : '#ece7f6';
        return box(left, top, 37, 42, fill) + text(value, left + 18.5, top + 26, 15, edge ? paper : night);
      }),
    ),
  );

const tables = (name: string) =>
  headed(
    name,
    ...oneToTwelve.flatMap((table) => {
      // Four tables to a row: table 6 gets column 1 and row 1, so left is 166 and top is 382. The
      // last row ends at 818, just inside the page.
      const [left, top] = [30 + ((table - 1) % 4) * 136, 160 + Math.floor((table - 1) / 4) * 222];
      const facts = oneToTwelve.map((by) =>
        text(`${by} × ${table} = ${by * table}`, left + 64, top + 6 + by * 16.4, 12),
      );
      return [box(left, top, 128, 214, table % 2 ? '#ece7f6' : '#f3f7cf'), ...facts];
    }),
  );

/**
 * Steps are 190 apart, with circles at 240, 430 and 620. A fourth would run off the page, so three
 * is the limit.
 */
const steps =
  (...lines: string[]) =>
  (name: string) =>
    headed(
      name,
      ...lines.flatMap((words, index) => [
        `<circle cx="${width / 2}" cy="${240 + index * 190}" r="38" fill="${index % 2 ? pink : purple}"/>`,
        line(String(index + 1), width, 254 + index * 190, 40),
        line(words, width, 325 + index * 190, 24, night),
      ]),
    );

/**
 * The two upper boxes are left empty for the factors and the lower one for the product, to be
 * filled in by hand.
 */
const factOfTheWeek = (name: string) =>
  headed(
    name,
    ...[90, 365].map((x) => box(x, 240, 140, 160, '#ece7f6')),
    line('×', width, 345, 80, pink),
    line('=', width, 505, 80, pink),
    box(170, 560, 255, 180, '#f3f7cf'),
  );

const film = (name: string) =>
  svg(
    width,
    height,
    night,
    beams(width, height),
    `<circle cx="${width / 2}" cy="360" r="120" fill="${lime}"/><path d="m262 295 105 65-105 65z" fill="${night}"/>`,
    line(name, width, 600, 44),
  );

const G = ResourceGroup;

/** The printables in the order in which they are listed. */
export const printables: readonly Printable[] = [
  { name: 'Star of the Week', group: G.QLVO_CERTIFICATES, draw: award('for shining at times tables', purple) },
  { name: 'Most Improved', group: G.QLVO_CERTIFICATES, draw: award('for getting faster and faster', '#b0124a') },
  { name: 'Gone Green', group: G.QLVO_CERTIFICATES, draw: award('for a heatmap that is all green', '#14683a') },
  { name: 'Best Dressed', group: G.QLVO_CERTIFICATES, draw: award('for the finest avatar on stage', '#14508c') },
  { name: 'Most Valuable Player', group: G.QLVO_CERTIFICATES, draw: award('for an epic part in a battle', purple) },
  { name: 'Multiplication Square', group: G.QLVO_DISPLAYS, draw: square(oneToTwelve, true) },
  { name: 'The Tables', group: G.QLVO_DISPLAYS, draw: tables },
  {
    name: 'Scatter Tables',
    group: G.QLVO_TEACHER_RESOURCES,
    draw: square([7, 2, 11, 5, 9, 3, 12, 6, 1, 8, 4, 10], false),
  },
  { name: 'Fact of the Week', group: G.QLVO_TEACHER_RESOURCES, draw: factOfTheWeek },
  { name: 'The Game Types', group: G.QLVO_TEACHER_RESOURCES, isVideo: true, draw: film },
  {
    name: 'Launch Ideas',
    group: G.QLVO_GETTING_STARTED,
    draw: steps('Hold an assembly', 'Let everybody pick a name', 'Race in the Arena'),
  },
  {
    name: 'Staff Challenge',
    group: G.QLVO_STAFF_MEETING,
    draw: steps('Play a Studio game', 'Read your heatmap', 'Set tables for your class'),
  },
  {
    name: 'Parent Guide',
    group: G.QLVO_CAREER_RESOURCES,
    draw: steps('Three minutes a day', 'Start in the Garage', 'Praise the effort'),
  },
  {
    name: 'My Practice Plan',
    group: G.QLVO_STUDENT_RESOURCES,
    draw: steps('Warm up in Jamming', 'Practise in the Garage', 'Show it in the Studio'),
  },
  { name: 'My Tables Square', group: G.QLVO_STUDENT_RESOURCES, draw: square(oneToTwelve, true) },
  { name: 'A First Lesson', group: G.QLVO_ONLINE_TRAINING, isVideo: true, draw: film },
  { name: 'Ready for the Check', group: G.QLVO_MTC_HUB_WEBINARS, isVideo: true, draw: film },
  {
    name: 'The Check in Brief',
    group: G.QLVO_MTC_HUB_BLOGS_FILES,
    draw: steps('3 questions to warm up', '25 questions that count', '6 seconds for each'),
  },
  {
    name: 'Healthy Screen Time',
    group: G.COGWICK_DIGITAL_WELLBEING,
    draw: steps('Agree on a time', 'Take breaks', 'Stop well before bed'),
  },
  {
    name: 'Playing at Home',
    group: G.COGWICK_PARENT_GUIDES,
    draw: steps('Sit down together', 'Count out loud', 'Little and often'),
  },
];

/**
 * Turns "Star of the Week" into "star-of-the-week". Other characters stay, and names that differ
 * only in case would share a slug.
 */
export const slugOf = ({ name }: Printable): string => name.toLowerCase().replaceAll(' ', '-');
