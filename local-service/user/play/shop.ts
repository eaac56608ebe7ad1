/*
 * Runs the avatar shop: what is on sale, buying and refunding, what is worn, and when a class's
 * shop is closed. What a user owns is in `items` and what they wear is packed into the `avatar`
 * name, which wornItems unpacks and avatarName builds again after a change. Closing times are kept
 * on the classes, and shopStatus turns them into one answer for the pupil, which buying obeys.
 * Putting on and taking off don't look at it, so a closed shop leaves the wardrobe usable.
 */
import {
  avatarName,
  catalogue,
  isForSale,
  isRemovable,
  itemsById,
  putOn,
  takeOff,
  wornItems,
} from '#local/avatar/catalogue';
import { collections } from '#local/avatar/collections';
import { extraLayerFile, layerFile } from '#local/avatar/pictures';
import { type Call, type Calls, Refusal, adult, open } from '#local/http/calls';
import { type Band, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/**
 * Built once on loading. The art, slot and place are left out of what the client gets, and an
 * extra image is named only for items with front art.
 */
const props = catalogue.map(({ art, slot: _slot, place: _place, ...item }, index) => ({
  ...item,
  image: layerFile(item.id),
  ...(art.front && { extraImage: extraLayerFile(item.id) }),
  // The later in the catalogue, the newer: the shop sorts by this.
  ts: 1_700_000_000 + index * 86_400,
}));

/**
 * The third argument is false for Awards alone, which marks that tab as not part of the shop.
 */
const tab = (sub: string, icon: string, shop = true) => ({ id: sub, sub, icon, shop });
const categories = [
  {
    id: 'Head',
    icon: 'head',
    shop: true,
    subCategories: [tab('Hair', 'hair'), tab('Eyes', 'eyes'), tab('Mouth', 'mouth'), tab('Skin', 'skin')],
  },
  {
    id: 'Clothing',
    icon: 'clothing',
    shop: true,
    subCategories: [tab('Tops', 'tops'), tab('Bottoms', 'bottoms'), tab('Shoes', 'leg')],
  },
  {
    id: 'Accessories',
    icon: 'accessories',
    shop: true,
    subCategories: [
      tab('Hats', 'hat'),
      tab('Glasses', 'glasses'),
      tab('Headphones', 'headphones'),
      tab('Wings', 'outfits'),
      tab('Pets', 'pets'),
      tab('Awards', 'trophy', false),
    ],
  },
  {
    id: 'Instruments',
    icon: 'instruments',
    shop: true,
    subCategories: [tab('Guitar', 'guitar'), tab('Drums', 'drumsticks'), tab('Microphones', 'mics')],
  },
  {
    id: 'Background',
    icon: 'backgrounds',
    shop: true,
    subCategories: [tab('Background', 'background'), tab('Foreground', 'wand_stars'), tab('Banners', 'banners')],
  },
];

function shopStatus(world: World, user: User) {
  // The latest end among the pupil's classes decides. At second 1000, ends of 900 and 1600 keep
  // the shop closed until 1600. The 0 covers a pupil without classes, for whom Math.max would
  // otherwise give -Infinity.
  const endTs = Math.max(0, ...user.bandIds.map((id) => world.bands.get(id)?.shopLockEndTs ?? 0));
  return endTs > world.seconds() ? { isLocked: true, endTs } : { isLocked: false };
}

function outfit(user: User) {
  const equippedIds = wornItems(user.avatar);
  return { equippedIds, removableIds: equippedIds.filter(isRemovable), avatar: user.avatar };
}

/**
 * No closing is stored as 0 and sent as null. An end that has passed is still sent, with isLocked
 * false.
 */
const bandStatus = (world: World, { id, name, shopLockEndTs }: Band) => ({
  bandId: id,
  name,
  isLocked: shopLockEndTs > world.seconds(),
  endTs: shopLockEndTs || null,
});

interface RefundRow {
  userId: number;
  propId: number;
  orgId: number;
}

export const shop: Calls = {
  'GET avatar/prop/all': open(() => props),
  'GET avatar/prop/list': ({ me }) => me.items,
  'GET avatar/shop/status': ({ world, me }) => shopStatus(world, me),
  'GET avatar/shop/info': ({ world, me }) => {
    const owned = new Set(me.items.map(({ id }) => id));
    return {
      propIds: catalogue.filter((item) => isForSale(item) && !owned.has(item.id)).map(({ id }) => id),
      ownedIds: me.items.map(({ id, ts }) => ({ id, ts })),
      ...outfit(me),
      collections: collections(world.now()),
      finance: { total: me.coins, lifetime: me.totalCoins },
      status: shopStatus(world, me),
      categories,
    };
  },

  'POST avatar/shop/buy/prop/:id': ({ world, me, params }) => {
    const item = itemsById.get(Number(params['id']));
    // The checks all come before the first change, so a refused purchase costs nothing and adds
    // nothing.
    if (!item || !isForSale(item)) throw new Refusal(404, { error: 'invalidId' });
    if (shopStatus(world, me).isLocked) throw new Refusal(403, { error: 'shopClosed', message: 'The shop is closed.' });
    if (me.items.some(({ id }) => id === item.id))
      throw new Refusal(409, { error: 'owned', message: 'You have this already.' });
    if (item.coins > me.coins) throw new Refusal(402, { error: 'coins', message: 'You need more coins for this.' });
    // Only the balance falls, while totalCoins stays as the lifetime sum. A price equal to the
    // balance is allowed and leaves 0.
    me.coins -= item.coins;
    // The price paid is kept with the item, because the refund gives back this amount and not the
    // catalogue's current price.
    me.items.push({ id: item.id, ts: world.seconds(), coins: item.coins });
    return { id: item.id, coins: me.coins };
  },
  /** Puts items on. Each takes the place of what was worn in its slot. */
  'PATCH avatar/prop/:ids': ({ me, params }) => {
    // Changes gather in a local list and reach the avatar only after the loop. If the second of
    // two ids isn't owned, the first isn't put on either.
    let worn = wornItems(me.avatar);
    for (const id of params['ids'].split(',').map(Number)) {
      if (!me.items.some((item) => item.id === id)) throw new Refusal(403, { error: 'notOwned' });
      worn = putOn(worn, id);
    }
    me.avatar = avatarName(worn);
    return outfit(me);
  },
  /** Returns items that were bought, for which the pupil gets the coins back. */
  'DELETE avatar/prop/refund': adult(({ userOf, body }: Call<RefundRow[]>) => {
    for (const { userId, propId } of body) {
      const user = userOf(userId);
      const item = user.items.find(({ id }) => id === propId);
      // A row for an item the user doesn't have is skipped. This also makes a repeated row
      // harmless, as the item is gone after the first and the coins return once.
      if (!item) continue;
      user.items = user.items.filter((other) => other !== item);
      user.coins += item.coins;
      // The item must leave the outfit too, or the user would go on wearing something no longer
      // owned.
      user.avatar = avatarName(takeOff(wornItems(user.avatar), propId));
    }
    return { ok: true };
  }),
  'DELETE avatar/prop/:id': ({ me, params }) => {
    const id = Number(params['id']);
    // An id that may not be removed changes nothing, and the answer then shows the outfit as it
    // was.
    if (isRemovable(id)) me.avatar = avatarName(wornItems(me.avatar).filter((other) => other !== id));
    return outfit(me);
  },

  /** The state in which a charity campaign ended. */
  'Props/redNosePurchaseBar': () => ({ target: 5000, raised: 3124.5, purchased: 3124.5 / 5000 }),

  /** Keeps a class's schedule, by which no shop closes yet: no screen sets one. */
  'PATCH avatar/shop/band/:bandId/schedule': adult(({ bandOf, org, params, body }) => {
    org.settings[`shopSchedule${bandOf(params['bandId']).id}`] = body;
    return { ok: true };
  }),
  'PATCH avatar/shop/band/:bandId/override': adult(
    ({ world, bandOf, params, body }: Call<{ type: string; durationMins: number }>) => {
      const band = bandOf(params['bandId']);
      // A type containing "open" in any case ends the closing. Other types close the shop from
      // now, so 30 minutes puts the end 1800 seconds ahead and replaces an earlier end.
      band.shopLockEndTs = /open/i.test(body.type) ? 0 : world.seconds() + body.durationMins * 60;
      return bandStatus(world, band);
    },
  ),
  'DELETE avatar/shop/band/:bandId/override': adult(({ world, bandOf, params }) => {
    const band = bandOf(params['bandId']);
    band.shopLockEndTs = 0;
    return bandStatus(world, band);
  }),
  'GET avatar/shop/org/:orgId/status': adult(({ world, orgOf, params }) =>
    world.bandsOf(orgOf(params['orgId']).id).map((band) => bandStatus(world, band)),
  ),
  /** Past closings aren't kept, and no screen asks for them. */
  'GET avatar/shop/org/:orgId/history': adult(() => []),
};
