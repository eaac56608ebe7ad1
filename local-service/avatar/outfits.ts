import { avatarName, catalogue, isForSale } from '#local/avatar/catalogue';
import { type Random } from '#local/demo/random';
import { type User } from '#local/world/records';

const always = ['skin', 'eyes', 'mouth', 'hair', 'top', 'bottom', 'shoes', 'background'];
const sometimes = ['hat', 'glasses', 'headphones', 'hands', 'pet', 'wings'];
const hairstyles = {
  f: /long|curls|buns|puffs|afro|locs|plaits|scarf|bob|ponytail/i,
  m: /quiff|curls|spikes|mohawk|afro|locs|short/i,
};

/** What a pupil who has shopped for a while wears and owns. */
export function randomAvatar(random: Random, gender: 'm' | 'f', now: number): Pick<User, 'avatar' | 'items'> {
  const places = [...always, ...random.shuffle(sometimes).slice(0, random.whole(0, 2))];
  const worn = places.map((wanted) => {
    const choice = catalogue.filter(({ place, name, coins }) => {
      if (place !== wanted || coins > (place === 'skin' ? 0 : 1500)) return false;
      return place !== 'hair' || hairstyles[gender].test(name);
    });
    return random.pick(choice);
  });
  const spare = random
    .shuffle(catalogue.filter((item) => isForSale(item) && !worn.includes(item) && item.coins < 700))
    .slice(0, 5);
  const items = [...worn, ...spare].map(({ id, coins }) => ({ id, coins, ts: now - random.whole(1, 100) * 86_400 }));
  return { avatar: avatarName(worn.map(({ id }) => id)), items: items.sort((a, b) => a.ts - b.ts) };
}
