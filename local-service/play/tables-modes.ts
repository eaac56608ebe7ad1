import { tableOrder } from '#local/play/games';

/** The gig asks a hundred multiplications, table by table in the order in which they are learnt. */
export const gigLevels = tableOrder.map((table, place) => ({
  leftTables: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12],
  rightTables: [table],
  questionCount: place === 0 ? 10 : 9,
  direction: 'mix' as const,
  multiplicationRatio: 1,
  divisionRatio: 0,
  pass_threshold: 8,
  fail_bounce_level: place * 5 + 1,
  succ_bounce_level: place * 5 + 6,
}));

export const gigConfig = { length: 300, tables: null, levels: gigLevels };
