export const ShopHomeTab = { Home: 'home' } as const;
export const ShopTab = { Overview: 'overview', Collections: 'collections', Wardrobe: 'wardrobe' } as const;
export type ShopTab = (typeof ShopTab)[keyof typeof ShopTab];
