/** The id of the first category, which the client adds to those that are sold. */
export const ShopHomeTab = { Home: 'home' } as const;
/** The tabs that this category always has. */
export const ShopTab = { Overview: 'overview', Collections: 'collections', Wardrobe: 'wardrobe' } as const;
export type ShopTab = (typeof ShopTab)[keyof typeof ShopTab];
