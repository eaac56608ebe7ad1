import { environment } from '#env';

/** Address of the site where the sibling product is played. Pages of a staging site link to their own one. */
export function cogwickPlaySite({ hostname } = location): string {
  const further = environment.cogwickFurtherStagings[hostname];
  if (further) return further.playSite;
  return hostname === environment.cogwickStagingHost ? environment.cogwickStagingPlaySite : environment.cogwickPlaySite;
}
