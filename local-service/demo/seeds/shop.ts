import { FeatureKey } from '#app/core/state/codes';
import { itemsById } from '#local/avatar/catalogue';
import { petShow } from '#local/avatar/collections';
import { goShopping } from '#local/avatar/outfits';
import { demoOrg, person } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { type World } from '#local/world/world';

const silverMedal = 151;
const redTeamShirt = 171;

/**
 * Gives the demo pupil a complete collection, an award and an item of the promotion, which only her school is shown.
 * Her schoolmates have bought a few more things.
 */
export function seed(world: World, random: Random): void {
  world.orgs.get(demoOrg.school)!.features.push({ key: FeatureKey.mensFootballWorldCup2026, isDisabled: false });

  const mila = person(world, 'mila.tarn');
  for (const user of world.users.values())
    if (user !== mila && user.totalCoins > 0 && user.orgId === demoOrg.school)
      goShopping(user, random, world.seconds());

  const { items } = mila;
  const missing = [...petShow.ids, silverMedal, redTeamShirt].filter((id) => !items.some((item) => item.id === id));
  missing.forEach((id, index) =>
    items.push({ id, coins: itemsById.get(id)!.coins, ts: world.seconds() - (missing.length - index) * 3600 }),
  );
}
