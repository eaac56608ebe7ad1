import { FeatureKey } from '#app/core/state/codes';

/** @param ids of items in the catalogue that can all be worn at once, so that "Equip" puts on the whole collection */
const collection = (name: string, ids: number[], headerColor: string, backgroundColor: string, group = '') => ({
  name,
  ids,
  group,
  limitedEdition: false,
  theming: { headerColor, backgroundColor, textColor: '#ffffff', scrollbarColor: headerColor },
});

/** When the running limited edition ends: on the next Sunday. */
function endOfWeek(now: number): string {
  const date = new Date(now);
  date.setUTCDate(date.getUTCDate() + 7 - date.getUTCDay());
  date.setUTCHours(23, 0, 0, 0);
  return date.toISOString();
}

export const petShow = collection('Pet show', [140, 124, 133, 166], '#00797a', '#053640');

/** The client shows the promotion's group only with this feature, whose key the group has too. */
const football = FeatureKey.mensFootballWorldCup2026;

export const collections = (now: number) => [
  collection('World tour', [202, 216, 282, 55, 60, 37], '#4a2984', '#261167'),
  collection('Disco night', [27, 32, 56, 191, 81, 80], '#c2185b', '#6a0f3a'),
  collection('Space mission', [170, 181, 190, 59, 144, 84], '#1f3a93', '#0b1038'),
  collection('Fairy tale', [126, 36, 131, 180, 145, 85], '#6a3fd0', '#2d1670'),
  petShow,
  {
    ...collection('Solid gold', [63, 203, 193, 287, 88, 83], '#8f6100', '#4a3000'),
    limitedEdition: true,
    expiresAt: endOfWeek(now),
  },
  collection('Team Red', [171, 182, 127, 146], '#b71c1c', '#4d0b0b', football),
  collection('Team Sky', [172, 183, 192], '#1463ad', '#08233f', football),
  collection('Miscellaneous', [173, 147, 87], '#1f7439', '#0c3319', football),
];
