import { Service } from '@angular/core';

export interface BotRosterEntry {
  name: string;
  /** Name of the avatar's picture. */
  image: string;
  /** Seconds for a correct answer. */
  speed: number;
}

/** A simulated player of a game. */
export interface Bot {
  id: number | string;
  name: string;
  image: string;
  /** Seconds for a correct answer; 99999 for one who never answers. */
  vorlspeed: number;
  /** Nothing reads these two. */
  speed?: number;
  accuracy?: number;
  /** Seconds before the start of a stage's game at which the bot comes and, unless 0, leaves again. */
  joinTime?: number;
  leaveTime?: number;
  /** Place in the stage's list, on which the final score depends. */
  scoreSeed?: number;
  /** Correct answers so far; then those at the end of the game. */
  correct: number;
  finalCorrect?: number;
  incorrect: number;
}

const rosterLength = 255;

const firstNames =
  'Ada Bo Cleo Dara Eli Fay Gus Hani Ines Jago Kit Lena Milo Nia Olly Pia Quin Rafi Suki Tam Uma Vic Wren Xan Yara Zed Asha Bram Cora Dev Elsa Finn';
const surnames =
  'Amberley Birch Calloway Dunmore Ellery Fenn Garrow Hartwell Ibbot Jessop Kestrel Lark Merrick Norwood Oakes Penhale Quayle Rowan Selby Thorne Underhill Vale Whitlow Yardley Zeller Ashdown Brook Coppins Dale Eastman Flint Grove Holloway';

/** Item numbers of the shop's catalogue, one list for each thing that a bot wears. */
const outfits: readonly (readonly number[])[] = [
  [76, 77, 78, 79, 80], // backgrounds
  [1, 2, 3, 4, 5], // skins
  [29, 30, 31, 32, 33], // eyes
  [40, 41, 42, 43], // mouths
  [19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 49], // hair
  [71, 72, 73, 74, 75, 202, 203], // tops
  [50, 51, 52, 53, 216], // bottoms
  [37, 38, 39], // shoes
];

/**
 * Name of a bot's avatar. Each list is gone through again and again. The same mouth, hair and top come together only after
 * 4 × 11 × 7 bots, so no two bots look the same. The first three lists are equally long: two of them skip items now and
 * then, or a background would always bring the same skin and eyes.
 */
function pictureAt(index: number): string {
  const items = outfits.map((list, slot) => {
    const skipped = slot < 3 ? slot * Math.floor(index / 4) : 0;
    return list[(index + skipped) % list.length];
  });
  return `avatar_${items.join('-')}.png`;
}

/**
 * Seconds for a correct answer. The answers in a minute rise evenly from 7 to 65. Only the first and the last bot are a
 * little apart from that.
 */
function speedAt(index: number): number {
  if (index === 0) return 8.58;
  if (index === rosterLength - 1) return 0.92;
  return Math.round((60 / (7 + (58 * index) / rosterLength)) * 100) / 100;
}

/** Invents the simulated players, from the slowest to the fastest. Every client has the same list in the same order. */
@Service()
export class BotsService {
  readonly all: readonly BotRosterEntry[] = Array.from({ length: rosterLength }, (_, index) => ({
    name: `${nameAt(firstNames, index)} ${nameAt(surnames, index)}`,
    image: pictureAt(index),
    speed: speedAt(index),
  }));
  readonly names: readonly string[] = this.all.map(({ name }) => name);
  readonly avatars: readonly string[] = this.all.map(({ image }) => image);

  randomAvatar(): string {
    return anyOf(this.avatars);
  }

  // No screen asks for what follows yet

  /** The first name of one player and the surname of another. */
  randomName(): string {
    return `${anyOf(this.names).split(' ')[0]} ${anyOf(this.names).split(' ')[1]}`;
  }
}

const anyOf = (list: readonly string[]): string => list[Math.floor(Math.random() * list.length)];

function nameAt(names: string, index: number): string {
  const list = names.split(' ');
  return list[index % list.length];
}
