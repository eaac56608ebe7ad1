import { modeRoutes } from '#app/play/mode.routes';
import { type PlayGameId } from './play-config';

/** Games whose preview is built: pupils start them from there. */
const previewed: readonly PlayGameId[] = [
  'jamming',
  'gig',
  'garage',
  'studio',
  'soundcheck',
  'festival',
  'arena',
  'vorlslam',
];

/** First segment of a mode's route below "play"; the gig has kept its older name. */
export const playRouteWord = (slug: string): string => (slug === 'gig' ? 'baseline' : slug.toLowerCase());

/** Games that lead somewhere. */
export const offeredGames: readonly PlayGameId[] = previewed.filter((id) =>
  modeRoutes.some(({ path }) => path?.split('/')[0] === playRouteWord(id)),
);
