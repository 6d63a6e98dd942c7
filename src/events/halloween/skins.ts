/** The looks of the pots, one round after another. */
export const PINATA_SKINS = ['Pumpkin', 'Bat', 'Ghost', 'GreenGhost', 'Horse'] as const;
