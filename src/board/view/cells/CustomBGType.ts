/** Looks of a board's cells. */
export enum CustomBGType {
  NORMAL = 1,
  SPACETRAVEL = 2,
  AUTUMN = 3,
  MIDAUTUMN = 4,
  SCRATCH = 5,
  BALLOON = 6,
  HALLOWEEN = 7,
  FIREFLY = 8,
  Thanksgiving = 9,
  GLACIER = 10,
  SPRITE = 11,
  CANDY = 12,
  CHRISTMAS = 13,
  SKY = 14,
  YEARSEVE = 15,
  YUANXIAO = 16,
  NEWYEAR = 17,
  YUANXIAO_MAIN = 18,
  LOVER = 19,
  GODDESSDAY = 20,
  WHITE = 21,
  BINGO = 22,
}

/**
 * Colour of the tray (the board's background) for each look of the cells. Looks that are missing here use the board's
 * own colour.
 */
export const backdropColors: { readonly [type in CustomBGType]?: number } = {
  [CustomBGType.MIDAUTUMN]: 0x9081da,
  [CustomBGType.Thanksgiving]: 0x9081da,
  [CustomBGType.BALLOON]: 0xd37f07,
  [CustomBGType.HALLOWEEN]: 0xa159bc,
  [CustomBGType.FIREFLY]: 0x46b6c1,
  [CustomBGType.GLACIER]: 0x3d8ce5,
  [CustomBGType.SPRITE]: 0xf1925c,
  [CustomBGType.CHRISTMAS]: 0x1e8f48,
  [CustomBGType.CANDY]: 0xff93bc,
  [CustomBGType.YEARSEVE]: 0xa99adf,
  [CustomBGType.SKY]: 0x8776d6,
  [CustomBGType.YUANXIAO_MAIN]: 0x69c7ed,
  [CustomBGType.NEWYEAR]: 0xe68b08,
  [CustomBGType.LOVER]: 0xec76ba,
  [CustomBGType.GODDESSDAY]: 0x6bdbdd,
  [CustomBGType.BINGO]: 0x9e95ee,
  [CustomBGType.WHITE]: 0xe673b8,
};

export interface TileLook {
  readonly TYPE: CustomBGType;
  /** Picture of the cells whose x + y is even. `NAME2` is the picture of the other cells. */
  readonly NAME1: string;
  readonly NAME2: string;
  /**
   * Colours of the even and odd cells. Without `tints`, `NORMAL` uses the colours of the board, and other looks keep
   * their pictures' own colours.
   */
  readonly tints?: readonly [even: number, odd: number];
}

const createTintedLook = (TYPE: CustomBGType, even: number, odd: number): TileLook => ({
  TYPE,
  NAME1: 'grid_white',
  NAME2: 'grid_white',
  tints: [even, odd],
});
const createPictureLook = (TYPE: CustomBGType, NAME1: string, NAME2 = NAME1): TileLook => ({ TYPE, NAME1, NAME2 });

export const customBGArray: readonly TileLook[] = [
  createPictureLook(CustomBGType.NORMAL, 'grid_white'),
  createPictureLook(CustomBGType.SPACETRAVEL, 'spaceBG1', 'spaceBG2'),
  createPictureLook(CustomBGType.AUTUMN, 'grid_pink'),
  createTintedLook(CustomBGType.MIDAUTUMN, 0xd7cdfd, 0xcdc3fd),
  createTintedLook(CustomBGType.SCRATCH, 0xbac4f3, 0xc5cbf4),
  createTintedLook(CustomBGType.BALLOON, 0xffe2b2, 0xffd999),
  createTintedLook(CustomBGType.HALLOWEEN, 0xc692d9, 0xc99ed9),
  createTintedLook(CustomBGType.FIREFLY, 0x5ad6e0, 0x70e0eb),
  createTintedLook(CustomBGType.Thanksgiving, 0xd7cdfd, 0xcdc3fd),
  createPictureLook(CustomBGType.GLACIER, 'glacier_1', 'glacier_2'),
  createTintedLook(CustomBGType.SPRITE, 0xfdc2a0, 0xffceae),
  createTintedLook(CustomBGType.CANDY, 0xffb6d3, 0xffc4da),
  createTintedLook(CustomBGType.CHRISTMAS, 0x51c380, 0x6dd198),
  createTintedLook(CustomBGType.SKY, 0xe6d3f6, 0xdecaf4),
  createTintedLook(CustomBGType.YEARSEVE, 0xc8bbf1, 0xc2b4ef),
  createPictureLook(CustomBGType.YUANXIAO, 'grid_yuanxiao'),
  createTintedLook(CustomBGType.NEWYEAR, 0xffe096, 0xffe6aa),
  createTintedLook(CustomBGType.YUANXIAO_MAIN, 0x95dffc, 0x8bdbfc),
  createTintedLook(CustomBGType.LOVER, 0xf4cae2, 0xf6d3eb),
  createTintedLook(CustomBGType.GODDESSDAY, 0x89ebe0, 0x95edef),
  createTintedLook(CustomBGType.WHITE, 0xf4cae3, 0xf6d3e8),
  createTintedLook(CustomBGType.BINGO, 0xbdb8fb, 0xb4b0fc),
];
