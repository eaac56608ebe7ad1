import type { TextElement } from '#app/competitions/slides/slide-deck';

interface PodiumPlace {
  /** 0 is the first place. */
  position: number;
  name: string;
}

export interface Podiums {
  podiumGroups: PodiumPlace[];
  podiumUsers: PodiumPlace[];
}

/** One step of the ceremony on the screen. */
interface CeremonySlide {
  background: string;
  podium?: 'groups' | 'players';
  /** The names that the slide shows, each in a box above its step of the podium. */
  revealed?: (PodiumPlace & { box: TextElement })[];
}

/**
 * Where each name stands, as its left and top in per cent of the slide. `tools/assets/battle-papers.mjs` draws the
 * steps.
 */
const twoPlaces = [
  [52, 41],
  [25, 51],
];
const threePlaces = [
  [39, 40],
  [11.5, 45],
  [65.5, 50],
];

/** Whether a name is set in smaller letters, to fit into its box. */
export const isLongName = (name: string): boolean => name.length > 20;

/** The three highest values take the places. Rows with equal values share a place. */
export function getPodiumResults<Row extends { displayName?: string }>(
  rows: readonly Row[],
  key: keyof Row,
): PodiumPlace[] {
  const valueOf = (row: Row) => Number(row[key]);
  return [...new Set(rows.map(valueOf))]
    .sort((one, other) => other - one)
    .slice(0, 3)
    .map((value, position) => ({
      position,
      name: rows
        .filter((row) => valueOf(row) === value)
        .map((row) => row.displayName ?? '')
        .join(' & '),
    }));
}

export function getPodiumElements(places: readonly PodiumPlace[], layoutSize = 3): TextElement[] {
  return places.map(({ position, name }) => {
    const [x, y] = (layoutSize === 2 ? twoPlaces : threePlaces)[position];
    const lettering = {
      type: 'text',
      text: name,
      textAlign: 'center',
      fontFace: 'Boogaloo',
      color: '#FFFFFF',
    } as const;
    return isLongName(name)
      ? { ...lettering, fontSize: 50, x: `${x}%`, y: `${y - 4}%`, w: '24%', h: '24%' }
      : { ...lettering, fontSize: 60, x: `${x}%`, y: `${y}%`, w: '24%', h: '20%' };
  });
}

/**
 * The pictures behind the ceremony's five parts: welcome, drum roll, the groups' podium, the players' podium, farewell.
 */
export function awardBackgrounds(podiumGroups: readonly PodiumPlace[]): string[] {
  return ['1', '2', podiumGroups.length === 2 ? '3-1' : '3-2', '4', '5'].map(
    (name) => `assets/images/ruza/awards${name}.jpg`,
  );
}

/**
 * The slides as the screen shows them. Each podium is empty at first, then its places fill from the last to the first.
 */
export function ceremonySlides({ podiumGroups, podiumUsers }: Podiums): CeremonySlide[] {
  const [intro, intro2, groups, players, outro] = awardBackgrounds(podiumGroups).map((background) => ({ background }));
  const reveal = (slide: CeremonySlide, places: PodiumPlace[], layoutSize?: number) => {
    const boxes = getPodiumElements(places, layoutSize);
    const lastFirst = places.map((place, index) => ({ ...place, box: boxes[index] })).reverse();
    return Array.from({ length: places.length + 1 }, (_, count) => ({ ...slide, revealed: lastFirst.slice(0, count) }));
  };
  return [
    intro,
    intro2,
    ...reveal({ ...groups, podium: 'groups' }, podiumGroups, podiumGroups.length),
    ...reveal({ ...players, podium: 'players' }, podiumUsers),
    outro,
  ];
}
