export interface VorlStatusCount {
  /** Seconds per question of the level, which is also its number. */
  speed: number;
  /** Translation key of the status name. */
  name: string;
  count: number;
}

/** The empty ladder of the eleven status levels, the fastest first. */
export class VorlStatusCounts {
  readonly items: VorlStatusCount[];

  /** @param names status names by level, from the product configuration */
  constructor(names: Readonly<Record<number, string>>) {
    this.items = Array.from({ length: 11 }, (_, index) => {
      const speed = index + 1;
      return { speed, name: names[speed], count: speed === 11 ? 1 : 0 };
    });
  }
}
