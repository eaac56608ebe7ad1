/** First segment of a mode's route below "play"; the gig has kept its older name. */
export const playRouteWord = (slug: string): string => (slug === 'gig' ? 'baseline' : slug.toLowerCase());
