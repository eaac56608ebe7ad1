import {
  type AvatarItem,
  avatarName,
  catalogue,
  isForSale,
  itemsById,
  putOn,
  wornItems,
} from '#local/avatar/catalogue';
import { type SlotName } from '#local/avatar/figure';
import { type Random } from '#local/demo/random';
import { type User } from '#local/world/records';

/**
 * What pupils of the demo world wear at the start. The same dice also give their names and games, so a change to this
 * range changes the whole demo school. They get the rest of the catalogue by `goShopping`.
 */
const basicRange = [
  1, 2, 3, 4, 5, 6, 29, 30, 31, 32, 33, 40, 41, 42, 43, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 49, 60, 61, 62, 63, 64,
  55, 56, 57, 65, 66, 71, 72, 73, 74, 75, 202, 203, 50, 51, 52, 53, 216, 37, 38, 39, 282, 283, 284, 285, 286, 287, 76,
  77, 78, 79, 80, 81, 82, 83,
].map((id) => itemsById.get(id)!);

const always: SlotName[] = ['skin', 'eyes', 'mouth', 'hair', 'top', 'bottom', 'shoes', 'background'];
const sometimes: SlotName[] = ['hat', 'glasses', 'headphones', 'guitar', 'drums', 'microphone'];
const hairstyles = {
  f: /long|curls|buns|puffs|afro|locs|plaits|scarf|bob|ponytail/i,
  m: /^quiff|violet|curls|spikes|mohawk|afro|locs|short/i,
};

/** Nobody wears a skin that has to be bought, or one of the dearest things. */
const suits = ({ slot, name, coins }: AvatarItem, gender: 'm' | 'f') =>
  coins <= (slot === 'skin' ? 0 : 1500) && (slot !== 'hair' || hairstyles[gender].test(name));

/** An outfit, with the items that a pupil who has shopped for a while owns. */
export function randomAvatar(random: Random, gender: 'm' | 'f', now: number): Pick<User, 'avatar' | 'items'> {
  const slots = [...always, ...random.shuffle(sometimes).slice(0, random.whole(0, 2))];
  const worn = slots.map((slot) => random.pick(basicRange.filter((item) => item.slot === slot && suits(item, gender))));
  const spare = random.shuffle(basicRange.filter((item) => !worn.includes(item) && item.coins < 700)).slice(0, 5);
  const items = [...worn, ...spare].map(({ id, coins }) => ({ id, coins, ts: now - random.whole(1, 100) * 86_400 }));
  return { avatar: avatarName(worn.map(({ id }) => id).reduce(putOn, [])), items: items.sort((a, b) => a.ts - b.ts) };
}

/** Lets the pupil buy a few more things, as of yesterday, and wear them. */
export function goShopping(pupil: User, random: Random, now: number): void {
  const offer = catalogue.filter(
    (item) => !basicRange.includes(item) && isForSale(item) && suits(item, pupil.gender === 'f' ? 'f' : 'm'),
  );
  for (const { id, coins } of random.shuffle(offer).slice(0, 4)) {
    pupil.items.push({ id, coins, ts: now - 86_400 });
    pupil.avatar = avatarName(putOn(wornItems(pupil.avatar), id));
  }
}
