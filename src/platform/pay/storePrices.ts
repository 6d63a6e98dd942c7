/** Prices of the App Store products, in yuan. */
export const APP_STORE_PRICES: readonly number[] = [3, 6, 12, 18, 25, 30, 68, 98, 128, 328, 648, 50, 198];

/** Amounts that WeChat accepts on Android, in yuan. */
const WECHAT_AMOUNTS: readonly number[] = [
  1, 3, 6, 8, 12, 18, 25, 30, 40, 45, 50, 60, 68, 73, 78, 88, 98, 108, 118, 128, 148, 168, 188, 198, 328, 648, 998,
  1998, 2998,
];

/** The prices in yuan that a store allows, by the name of the store. */
const FIXED_PRICES: Readonly<Record<string, readonly number[]>> = {
  'the App Store': APP_STORE_PRICES,
  'WeChat on Android': WECHAT_AMOUNTS,
};

/** Returns the names of the stores that cannot charge this price, or "any store" if the price is not above 0. */
export function storesWithout(yuan: number): readonly string[] {
  if (!(yuan > 0)) return ['any store'];
  return Object.keys(FIXED_PRICES).filter((store) => !FIXED_PRICES[store]?.includes(yuan));
}

/** Returns the id of the App Store product with this price in yuan, such as "666006". */
export const appStoreProductId = (yuan: number): string => `666${String(yuan).padStart(3, '0')}`;
