export interface VorlStatusCount {
  /** The level's number, which is also its seconds for a question. */
  speed: number;
  /** Translation key of the status name. */
  name: string;
  count: number;
}

/**
 * The eleven status levels, the fastest first. A game's score column sets each `count`: the correct answers that the
 * level takes. Until then, one answer gives the slowest level.
 */
export class VorlStatusCounts {
  readonly items: VorlStatusCount[];

  /** @param names keys of the status names by level, from the product configuration */
  constructor(names: Readonly<Record<number, string>>) {
    this.items = Array.from({ length: 11 }, (_, index) => {
      const speed = index + 1;
      return { speed, name: names[speed], count: speed === 11 ? 1 : 0 };
    });
  }
}
