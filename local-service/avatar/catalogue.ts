/*
 * Lists what an avatar can wear and works out what it wears after a change. `item` joins a number,
 * a name and a price with the settings of its slot and a finished drawing, and `itemsById` finds
 * the result by number. An avatar is kept as nothing but a file name with its item numbers in it:
 * `wornItems` reads the numbers out, `putOn` or `takeOff` gives a new list, and `avatarName`
 * writes the name again. The lists that come in are never changed.
 */
import { body, bottoms, cape, medal, prints, shoes, tops, wings } from '#local/avatar/drawing/body';
import { eyes, glasses, mouths } from '#local/avatar/drawing/face';
import { hair, hats, headphones } from '#local/avatar/drawing/hair';
import { guitars, handheld, inBothHands, inRightHand, strummed } from '#local/avatar/drawing/instruments';
import { type Art, colour, rainbow } from '#local/avatar/drawing/pen';
import { type Drawing, avatarPose, drawn } from '#local/avatar/drawing/pose';
import { backgrounds, banner, foregrounds, pets } from '#local/avatar/drawing/scenery';
import { type Slot, type SlotName, slots } from '#local/avatar/figure';

/** One thing that an avatar can wear. */
export interface AvatarItem extends Required<Slot> {
  readonly id: number;
  readonly name: string;
  /**
   * The price. A zero doesn't settle whether a thing is sold: the default skins cost 0 and are for
   * sale, the medals cost 0 and aren't. `isForSale` goes by the slot.
   */
  readonly coins: number;
  /**
   * The kind of item, which decides whether it is needed and whether it is for sale. What it
   * pushes out when put on depends on `place` instead, which several slots can share.
   */
  readonly slot: SlotName;
  /**
   * The drawing, already posed. It is made once, when the catalogue is built, and not for each
   * picture.
   */
  readonly art: Art;
}

/** An item of the catalogue. Its number must never change, since avatars name their items by it. */
function item(id: number, slot: SlotName, name: string, coins: number, drawing: Drawing): AvatarItem {
  // The order of the spread matters: `tag` and `place` are defaults, and what `slots` sets for
  // this slot overrides them. A slot without a `place` of its own thus only replaces itself.
  // Guitar and microphone share a place, so putting on item 286 removes item 282.
  return { id, name, coins, slot, tag: 'Wearable', place: slot, ...slots[slot], art: drawn(drawing, avatarPose) };
}

const { amber, blue, brown, coal, denim, green, lilac, lime, navy, orange, pink, purple } = colour;
const { red, rose, silver, sky, teal, violet, white, wood, yellow } = colour;
/**
 * Hair colours, named by their position in the array: the second, `#6b4026`, is `chestnut`. A
 * colour put in at the front would shift all names after it.
 */
const [black, chestnut, fair, copper] = ['#3b2a2c', '#6b4026', '#e9bb55', '#cf6529'];

/**
 * Grouped by slot, not sorted by number: item 1 stands at index 0, but item 29 at index 7. Look
 * items up through `itemsById`, never by position. A new item needs a number that no other entry
 * has, and gaps between numbers do no harm. Taking out an entry leaves avatars that name it with a
 * number that finds nothing.
 */
export const catalogue: readonly AvatarItem[] = [
  item(1, 'skin', 'Honey', 0, body('#e9a97c')),
  item(2, 'skin', 'Peach', 0, body('#f9d5b8')),
  item(3, 'skin', 'Chestnut', 0, body('#9a6642')),
  item(4, 'skin', 'Amber', 0, body('#c98a5e')),
  item(5, 'skin', 'Cocoa', 0, body('#74492f')),
  item(6, 'skin', 'Martian', 900, body('#8fce6a')),
  item(7, 'skin', 'Frost', 900, body('#9fd8f5')),

  item(29, 'eyes', 'Bright eyes', 0, eyes.round()),
  item(30, 'eyes', 'Happy eyes', 80, eyes.happy),
  item(31, 'eyes', 'Wink', 120, eyes.wink),
  item(32, 'eyes', 'Starry eyes', 350, eyes.stars),
  item(33, 'eyes', 'Sleepy eyes', 90, eyes.sleepy),
  item(34, 'eyes', 'Long lashes', 60, eyes.lashes(green)),
  item(35, 'eyes', 'Game face', 140, eyes.determined(blue)),
  item(36, 'eyes', 'Heart eyes', 350, eyes.hearts),

  item(40, 'mouth', 'Smile', 0, mouths.smile),
  item(41, 'mouth', 'Big grin', 80, mouths.grin),
  item(42, 'mouth', 'Singing', 150, mouths.singing),
  item(43, 'mouth', 'Cheeky', 200, mouths.cheeky),
  item(44, 'mouth', 'Say cheese', 90, mouths.beam),
  item(45, 'mouth', 'Too cool', 120, mouths.smirk),
  item(46, 'mouth', 'Lost tooth', 60, mouths.gap),
  item(47, 'mouth', 'Fangs', 400, mouths.fangs),

  item(19, 'hair', 'Quiff', 0, hair.quiff(chestnut)),
  item(20, 'hair', 'Violet quiff', 260, hair.quiff(violet)),
  item(21, 'hair', 'Long and dark', 0, hair.long(black)),
  item(22, 'hair', 'Long and fair', 0, hair.long(fair)),
  item(23, 'hair', 'Long and pink', 300, hair.long(pink)),
  item(24, 'hair', 'Curls', 0, hair.curls(black)),
  item(25, 'hair', 'Copper curls', 180, hair.curls(copper)),
  item(26, 'hair', 'Spikes', 240, hair.spikes(yellow)),
  item(27, 'hair', 'Mohawk', 600, hair.mohawk(lime)),
  item(28, 'hair', 'Buns', 220, hair.buns(violet)),
  item(49, 'hair', 'Tev’s quiff', 750, hair.quiff(purple)),
  item(100, 'hair', 'Afro', 0, hair.afro(black)),
  item(101, 'hair', 'Short and dark', 0, hair.crop(black)),
  item(102, 'hair', 'Short and fair', 0, hair.crop(fair)),
  item(103, 'hair', 'Locs', 0, hair.locs(black)),
  item(104, 'hair', 'Plaits', 0, hair.plaits(chestnut)),
  item(105, 'hair', 'Teal headscarf', 0, hair.scarf(teal)),
  item(106, 'hair', 'Rose headscarf', 0, hair.scarf(rose)),
  item(107, 'hair', 'Bob', 120, hair.bob(black)),
  item(108, 'hair', 'Cherry bob', 280, hair.bob(red)),
  item(109, 'hair', 'Ponytail', 120, hair.ponytail(fair)),
  item(110, 'hair', 'Copper ponytail', 160, hair.ponytail(copper, teal)),
  item(111, 'hair', 'Puffs', 120, hair.buns(black, pink)),
  item(112, 'hair', 'Ice plaits', 420, hair.plaits(sky, white)),
  item(113, 'hair', 'Blue spikes', 380, hair.spikes(blue)),
  item(114, 'hair', 'Fire mohawk', 650, hair.mohawk(orange)),

  item(60, 'hat', 'Lime cap', 320, hats.cap(lime)),
  item(61, 'hat', 'Pink cap', 320, hats.cap(pink, yellow)),
  item(62, 'hat', 'Beanie', 280, hats.beanie(teal)),
  item(63, 'hat', 'Crown', 2500, hats.crown),
  item(64, 'hat', 'Top hat', 900, hats.topHat(coal, pink)),
  item(120, 'hat', 'Sheriff’s hat', 600, hats.cowboy(brown)),
  item(121, 'hat', 'Wizard’s hat', 1100, hats.wizard(violet)),
  item(122, 'hat', 'Viking helmet', 950, hats.viking),
  item(123, 'hat', 'Pirate hat', 850, hats.pirate),
  item(124, 'hat', 'Panda hat', 700, hats.panda),
  item(125, 'hat', 'Frog hat', 550, hats.frog),
  item(126, 'hat', 'Unicorn hat', 1400, hats.unicorn),
  item(127, 'hat', 'Supporter’s hat', 250, hats.beanie(red)),

  item(55, 'glasses', 'Stage shades', 400, glasses.shades(silver)),
  item(56, 'glasses', 'Star glasses', 700, glasses.stars(yellow)),
  item(57, 'glasses', 'Round glasses', 240, glasses.round(blue)),
  item(58, 'glasses', 'Heart glasses', 550, glasses.hearts(rose)),
  item(59, 'glasses', 'Space visor', 800, glasses.visor(sky)),
  item(65, 'headphones', 'Pink headphones', 500, headphones(pink)),
  item(66, 'headphones', 'Blue headphones', 500, headphones(blue)),
  item(67, 'headphones', 'Lime headphones', 500, headphones(lime)),

  item(130, 'wings', 'Hero’s cape', 900, cape(red)),
  item(131, 'wings', 'Feather wings', 2200, wings.feathers(white)),
  item(132, 'wings', 'Dragon wings', 2600, wings.dragon(green, lime)),
  item(133, 'wings', 'Butterfly wings', 1800, wings.butterfly(rose, lilac)),

  item(140, 'pet', 'Ginger cat', 1200, pets.cat('#f59a3c')),
  item(141, 'pet', 'Puppy', 1200, pets.dog(wood)),
  item(142, 'pet', 'Rabbit', 1000, pets.rabbit),
  item(143, 'pet', 'Penguin', 1600, pets.penguin),
  item(144, 'pet', 'Robot', 2000, pets.robot),
  item(145, 'pet', 'Baby dragon', 3500, pets.dragon('#6cc644')),
  item(146, 'pet', 'Football', 300, pets.football),
  item(147, 'pet', 'Winners’ cup', 1500, pets.trophy),

  item(150, 'award', 'Gold medal', 0, medal(amber, blue)),
  item(151, 'award', 'Silver medal', 0, medal(silver, pink)),
  item(152, 'award', 'Bronze medal', 0, medal('#d08a55', green)),

  item(71, 'top', 'Purple tee', 0, tops.tee(violet)),
  item(72, 'top', 'Lime tee', 120, tops.tee(lime)),
  item(73, 'top', 'Star tee', 260, tops.tee(blue, prints.star(yellow))),
  item(74, 'top', 'Bolt hoodie', 480, tops.hoodie(pink, prints.bolt(yellow))),
  item(75, 'top', 'Striped jumper', 300, tops.stripes(white, red)),
  item(202, 'top', 'Tour jacket', 1200, tops.jacket(coal, lime)),
  item(203, 'top', 'Golden jacket', 2800, tops.jacket(amber, white, coal)),
  item(160, 'top', 'Heart tee', 220, tops.tee(white, prints.heart(pink))),
  item(161, 'top', 'Times tee', 180, tops.tee(orange, prints.times(white))),
  item(162, 'top', 'Music tee', 200, tops.tee(coal, prints.note(lime))),
  item(163, 'top', 'Rainbow tee', 260, tops.tee(lilac, prints.rainbow)),
  item(164, 'top', 'Teal hoodie', 420, tops.hoodie(teal, prints.star(white))),
  item(165, 'top', 'Sunshine hoodie', 420, tops.hoodie(yellow, prints.heart(red))),
  item(166, 'top', 'Bumblebee jumper', 340, tops.stripes(yellow, coal)),
  item(167, 'top', 'Rainbow jumper', 750, tops.rainbow),
  item(168, 'top', 'Dungarees', 380, tops.dungarees(denim, yellow)),
  item(169, 'top', 'Red jacket', 950, tops.jacket(red, white, coal)),
  item(170, 'top', 'Space suit', 1800, tops.space),
  item(171, 'top', 'Red team shirt', 350, tops.football(red, white, true)),
  item(172, 'top', 'Sky team shirt', 350, tops.football(sky, white, true)),
  item(173, 'top', 'Yellow team shirt', 350, tops.football(yellow, green)),
  item(174, 'top', 'White team shirt', 350, tops.football(white, navy)),

  item(50, 'bottom', 'Jeans', 0, bottoms.trousers(denim)),
  item(51, 'bottom', 'Black jeans', 140, bottoms.trousers(coal)),
  item(52, 'bottom', 'Shorts', 110, bottoms.shorts(orange)),
  item(53, 'bottom', 'Pleated skirt', 160, bottoms.skirt(red)),
  item(216, 'bottom', 'Stage trousers', 800, bottoms.trousers(purple, lime)),
  item(180, 'bottom', 'Tutu', 450, bottoms.tutu(rose)),
  item(181, 'bottom', 'Space trousers', 900, bottoms.trousers(white, orange)),
  item(182, 'bottom', 'White team shorts', 150, bottoms.shorts(white, red)),
  item(183, 'bottom', 'Blue team shorts', 150, bottoms.shorts(blue, white)),

  item(37, 'shoes', 'Trainers', 0, shoes.trainers(white, pink)),
  item(38, 'shoes', 'Lime trainers', 150, shoes.trainers(lime, white)),
  item(39, 'shoes', 'Boots', 280, shoes.boots(coal, silver)),
  item(190, 'shoes', 'Moon boots', 700, shoes.boots(white, orange)),
  item(191, 'shoes', 'Roller skates', 850, shoes.skates(sky, pink)),
  item(192, 'shoes', 'Striker’s boots', 300, shoes.trainers(orange, white)),
  item(193, 'shoes', 'Golden boots', 1600, shoes.trainers(amber, yellow)),

  item(282, 'guitar', 'Lightning guitar', 1500, strummed(guitars.arrow(lime))),
  item(283, 'guitar', 'Red guitar', 900, strummed(guitars.classic(red))),
  item(284, 'guitar', 'Midnight guitar', 1100, strummed(guitars.classic(navy, yellow))),
  item(288, 'guitar', 'Campfire guitar', 500, strummed(guitars.acoustic(wood))),
  item(289, 'guitar', 'Star guitar', 2400, strummed(guitars.star(amber, yellow))),
  item(290, 'guitar', 'Heart guitar', 1700, strummed(guitars.heart(pink, rose))),
  item(291, 'guitar', 'Keytar', 1300, strummed(guitars.keytar(teal))),
  item(285, 'drums', 'Drumsticks', 450, inBothHands(handheld.stick(wood))),
  item(292, 'drums', 'Maracas', 400, inBothHands(handheld.maraca(orange))),
  item(293, 'drums', 'Tambourine', 350, inRightHand(handheld.tambourine(pink), 28)),
  item(286, 'microphone', 'Microphone', 500, inRightHand(handheld.microphone(silver))),
  item(287, 'microphone', 'Golden microphone', 1900, inRightHand(handheld.microphone(amber))),
  item(294, 'microphone', 'Pink microphone', 650, inRightHand(handheld.microphone(rose))),

  item(76, 'background', 'Purple stage', 0, backgrounds.stage(colour.ground, violet)),
  item(77, 'background', 'Pink stage', 200, backgrounds.stage('#6a0f3a', pink)),
  item(78, 'background', 'Night sky', 350, backgrounds.night),
  item(79, 'background', 'Sunset', 350, backgrounds.sunset),
  item(80, 'background', 'Disco', 650, backgrounds.disco),
  item(84, 'background', 'Outer space', 800, backgrounds.space),
  item(85, 'background', 'Rainbow', 600, backgrounds.rainbow),
  item(86, 'background', 'Under the sea', 600, backgrounds.sea),
  item(87, 'background', 'Stadium', 500, backgrounds.pitch),
  item(88, 'background', 'Superstar', 400, backgrounds.burst(amber)),
  item(81, 'foreground', 'Confetti', 550, foregrounds.confetti),
  item(89, 'foreground', 'Stardust', 650, foregrounds.stars),
  item(90, 'foreground', 'Hearts', 650, foregrounds.hearts),
  item(82, 'poster', 'Tour banner', 400, banner(pink, violet)),
  item(83, 'poster', 'Winner’s banner', 1000, banner(amber)),
  item(91, 'poster', 'Party flags', 300, banner(...rainbow)),
];

/**
 * Holds the same objects as the list. If two entries had one number, the later would silently
 * replace the earlier here while the list kept both.
 */
export const itemsById: ReadonlyMap<number, AvatarItem> = new Map(catalogue.map((entry) => [entry.id, entry]));

/** Awards are won, never bought. */
export const isForSale = ({ slot }: AvatarItem): boolean => slot !== 'award';

/** An avatar always wears something in each of these slots. */
const needed: readonly (SlotName | undefined)[] = ['skin', 'eyes', 'mouth', 'top', 'bottom', 'background'];
/**
 * Goes by the slot, not by the single item: any hat may go, such as 60, but no eyes, such as 30.
 * Hair and shoes may go too, although the default avatar has them. An unknown number has no slot
 * and counts as removable, which is why the list's type admits undefined.
 */
export const isRemovable = (id: number): boolean => !needed.includes(itemsById.get(id)?.slot);

/** The items that are worn after this one was put on. It takes the place of what was in its slot. */
export const putOn = (worn: readonly number[], id: number): number[] => [
  ...worn.filter((other) => itemsById.get(other)?.place !== itemsById.get(id)?.place),
  id,
];

/**
 * Keeps the order of the numbers, so `[76, 1, 29]` becomes `avatar_76-1-29.png`. The same items in
 * another order give another name.
 */
export const avatarName = (ids: readonly number[]): string => `avatar_${ids.join('-')}.png`;
/**
 * The reverse of `avatarName`: `avatar_37-49.png` gives `[37, 49]`, and a name without digits
 * gives an empty list. Each run of digits counts as an item, so a name with a size in front, such
 * as `80-19.png`, would give 80 as one too. Nothing here checks that the catalogue has the
 * numbers.
 */
export const wornItems = (avatar: string): number[] => (avatar.match(/\d+/g) ?? []).map(Number);
/**
 * Background, skin, eyes, mouth, hair, top, bottom and shoes, all at a price of 0. Each slot in
 * `needed` must have an item here, or `takeOff` finds no spare and leaves that slot bare. Each
 * number must also be in the catalogue, because `takeOff` looks them up without a check.
 */
const defaultItems = [76, 1, 29, 40, 19, 71, 50, 37];
export const defaultAvatar = avatarName(defaultItems);

/** The items that are worn once this one is gone. Where an avatar needs something, it has what it began with again. */
export function takeOff(worn: readonly number[], id: number): number[] {
  // An item that isn't worn changes nothing, not even the order. The answer is still a new array,
  // so a caller can change it without touching `worn`.
  if (!worn.includes(id)) return [...worn];
  // Relies on each worn number being in the catalogue; for one that isn't, taking the slot out of
  // undefined throws.
  const { slot } = itemsById.get(id)!;
  // Looks for the default item of the same slot. For the happy eyes, 30, that is 29; for a hat the
  // search is skipped, as nothing has to take its place.
  const spare = isRemovable(id) ? undefined : defaultItems.find((item) => itemsById.get(item)!.slot === slot);
  // The spare goes to the end: `[1, 30, 60]` without 30 becomes `[1, 60, 29]`. Taking off a needed
  // default brings it straight back, so `[1, 29, 60]` without 29 also becomes `[1, 60, 29]`. The
  // test for a spare relies on item numbers not being 0.
  return [...worn.filter((other) => other !== id), ...(spare ? [spare] : [])];
}
