/** The category that the client puts before those that are sold, and below it the tabs that it always has. */
export const ShopHomeTab = { Home: 'home' } as const;
export const ShopTab = { Overview: 'overview', Collections: 'collections', Wardrobe: 'wardrobe' } as const;
export type ShopTab = (typeof ShopTab)[keyof typeof ShopTab];
