// The look of the game in numbers: prefabs and code that paints take colours, type and measures from here alone.

/** Paper is pale, things are colourful; within a family the number grows with the depth. */
export const color = {
  /** Titles, names and numbers. */
  ink9: 0x4a2a3c,
  /** Body text. */
  ink7: 0x6e4a5b,
  /** Secondary text. */
  ink5: 0x815d6c,
  milk0: 0xfffefa,
  milk1: 0xfff7e8,
  milk2: 0xffedd0,
  milk3: 0xf8daae,
  milk4: 0xe9bc84,
  wood3: 0xf4bc78,
  wood5: 0xdb9150,
  wood7: 0xb0683a,
  /** Text on wood. */
  wood9: 0x7c4330,
  mint1: 0xddf5ea,
  mint2: 0xc3ecdd,
  mint3: 0x9fddcb,
  mint5: 0x5dbfa9,
  mint7: 0x2f8c7c,
  coral3: 0xffa08c,
  coral5: 0xfb7263,
  /** The text of a chosen tab. */
  coral7: 0xd64a4a,
  gold3: 0xffd95a,
  /** Text on gold paper. */
  gold9: 0x9a4e12,
  /** Links in a text. */
  link: 0x2273c4,
  white: 0xffffff,
  /** Around what is chosen or pointed at. */
  mark: 0x12a594,
  /** Behind pop-ups. */
  dim: 0x2b1638,
} as const;

/** White letters on something coloured wear the outline of that colour. */
export const outline = {
  green: 0x24701f,
  blue: 0x1a5aa0,
  red: 0x94222e,
  gold: 0x9a4e12,
  grey: 0x6f6168,
  ink: 0x2e1a28,
  coral: 0x96283a,
  mint: 0x1f6a5e,
  plum: 0x5a379e,
  /** Numbers on pictures. */
  amount: 0x4a2a3c,
} as const;
export type Outline = keyof typeof outline;

/** Green goes on, blue is neutral, red refuses, gold leads to offers, grey is not available, ink belongs to others. */
export type ButtonColor = 'green' | 'blue' | 'red' | 'gold' | 'grey' | 'ink';

export const fontSize = { ribbon: 48, large: 40, heading: 32, name: 28, body: 24, hint: 22, least: 20 } as const;

/** Half the width of the line around letters of a size. */
export const outlineWidth = (size: number): number => (size >= 44 ? 4.5 : size >= 36 ? 4 : size >= 28 ? 3.5 : 3);

/** Opacity of the dim, 0 to 255: behind pop-ups, behind level-up and drawer, over a room being furnished. */
export const dimOpacity = { popup: 188, drawer: 176, room: 87 } as const;

export const space = {
  /** From the edge of the screen. */
  margin: 12,
  /** Between cells, between buttons, from text to an edge. */
  gap: 24,
  /** From the edge of a panel to what it holds. */
  padding: 48,
  /** Widths of pop-ups: most, and those with a grid. */
  popup: 630,
  wide: 702,
  /** The least room for a finger. */
  touch: 88,
} as const;
