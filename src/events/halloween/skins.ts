/** Skins of the pots, in the order of their appearance. */
export const PINATA_SKINS = ['Pumpkin', 'Bat', 'Ghost', 'GreenGhost', 'Horse'] as const;
