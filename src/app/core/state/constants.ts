/**
 * Fixed codes held as constant objects, each paired with a type of the same name that is the union
 * of its values: `SetupStep` admits 3 but not 4.
 */
type ValueOf<T> = T[keyof T];

export const ProductId = { Qlvo: 1, Cogwick: 2 } as const;
export type ProductId = ValueOf<typeof ProductId>;

/** Steps of the account set-up; 4 and 5 are not used. */
export const SetupStep = {
  WELCOME: 0,
  VORLNAME: 1,
  PASSWORD: 2,
  DETAILS: 3,
  INVITE: 6,
  DASHBOARD: 7,
  PLAY: 8,
  LOGININFO: 9,
  TIMESTABLES: 10,
  COMPLETE: 11,
} as const;
export type SetupStep = ValueOf<typeof SetupStep>;

export const PanelPosition = { Left: 'left', Right: 'right' } as const;
type PanelPosition = ValueOf<typeof PanelPosition>;
