import { avatarName, catalogue } from '#local/avatar/catalogue';
import { type Random } from '#local/demo/random';
import { type User } from '#local/world/records';

const always = ['Skin', 'Eyes', 'Mouth', 'Hair', 'Tops', 'Bottoms', 'Shoes', 'Background'];
const sometimes = ['Hats', 'Glasses', 'Headphones', 'Guitar', 'Drums', 'Microphones'];
const hairstyles = {
  f: ['Long', 'Curls', 'Copper', 'Buns'],
  m: ['Quiff', 'Violet', 'Curls', 'Copper', 'Spikes', 'Mohawk'],
};

/** What a pupil who has shopped for a while wears and owns. */
export function randomAvatar(random: Random, gender: 'm' | 'f', now: number): Pick<User, 'avatar' | 'items'> {
  const slots = [...always, ...random.shuffle(sometimes).slice(0, random.whole(0, 2))];
  const worn = slots.map((slot) => {
    const choice = catalogue.filter(({ subCategory, name, coins }) => {
      if (subCategory !== slot || coins > (slot === 'Skin' ? 0 : 1500)) return false;
      return slot !== 'Hair' || hairstyles[gender].some((style) => name.startsWith(style));
    });
    return random.pick(choice);
  });
  const spare = random.shuffle(catalogue.filter((item) => !worn.includes(item) && item.coins < 700)).slice(0, 5);
  const items = [...worn, ...spare].map(({ id, coins }) => ({ id, coins, ts: now - random.whole(1, 100) * 86_400 }));
  return { avatar: avatarName(worn.map(({ id }) => id)), items: items.sort((a, b) => a.ts - b.ts) };
}
