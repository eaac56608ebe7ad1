import { FeatureKey } from '#app/core/state/codes';
import { itemsById } from '#local/avatar/catalogue';
import { petShow } from '#local/avatar/collections';
import { demoOrg, person } from '#local/demo/builders';
import { type World } from '#local/world/world';

const silverMedal = 151;
const redTeamShirt = 171;

/** Mila has a complete collection, an award and a start on the promotion, which only her school is shown. */
export function seed(world: World): void {
  world.orgs.get(demoOrg.school)!.features.push({ key: FeatureKey.mensFootballWorldCup2026, isDisabled: false });

  const { items } = person(world, 'mila.tarn');
  const missing = [...petShow.ids, silverMedal, redTeamShirt].filter((id) => !items.some((item) => item.id === id));
  missing.forEach((id, index) =>
    items.push({ id, coins: itemsById.get(id)!.coins, ts: world.seconds() - (missing.length - index) * 3600 }),
  );
}
