// This file contains the colours, font sizes and distances of the game. Use these values in prefabs and code instead of
// own numbers.

/** Colours for backgrounds, texts and pictures. A higher number is a darker shade. */
export const color = {
  /** For titles, names and numbers. */
  ink9: 0x4a2a3c,
  /** For normal text. */
  ink7: 0x6e4a5b,
  /** For less important text. */
  ink5: 0x815d6c,
  milk0: 0xfffefa,
  milk1: 0xfff7e8,
  milk2: 0xffedd0,
  milk3: 0xf8daae,
  milk4: 0xe9bc84,
  wood3: 0xf4bc78,
  wood5: 0xdb9150,
  wood7: 0xb0683a,
  /** For brown text, for example on tabs that are not selected. */
  wood9: 0x7c4330,
  mint1: 0xddf5ea,
  mint2: 0xc3ecdd,
  mint3: 0x9fddcb,
  mint5: 0x5dbfa9,
  mint7: 0x2f8c7c,
  coral3: 0xffa08c,
  coral5: 0xfb7263,
  /** For red text, for example on the selected tab. */
  coral7: 0xd64a4a,
  gold3: 0xffd95a,
  /** For dark golden text. */
  gold9: 0x9a4e12,
  link: 0x2273c4,
  white: 0xffffff,
  /** For the frame around a highlighted part of the screen. */
  mark: 0x12a594,
  /** For the dark background behind windows. */
  dim: 0x2b1638,
} as const;

/** Colours for the outline of white text. Most keys are the colours behind the text. */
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
  /** For texts on pictures, such as amounts. */
  amount: 0x4a2a3c,
} as const;
export type Outline = keyof typeof outline;

/**
 * Colours of buttons. Usually, green continues, blue is neutral, red closes or deletes, gold is for offers and rewards,
 * and grey shows that the action is not available. Ink is for buttons of other companies, such as the Apple login.
 */
export type ButtonColor = 'green' | 'blue' | 'red' | 'gold' | 'grey' | 'ink';

export const fontSize = { ribbon: 48, large: 40, heading: 32, name: 28, body: 24, hint: 22, least: 21 } as const;

/** Returns the width of the outline around letters of this font size. */
export const outlineWidth = (size: number): number => (size >= 44 ? 4.5 : size >= 36 ? 4 : size >= 28 ? 3.5 : 3);

/**
 * Opacities of the dark background behind windows, from 0 to 255. `popup` is the normal one. `room` is lighter, so that
 * the page behind the window stays visible.
 */
export const dimOpacity = { popup: 188, drawer: 176, room: 87 } as const;

export const space = {
  /** Recommended distance from the edge of the screen. */
  margin: 12,
  /** Recommended distance between cells, between buttons, and from a text to an edge. */
  gap: 24,
  /** Recommended distance from the edge of a panel to its contents. */
  padding: 48,
  /** Width of a normal window, and of a wide one. */
  popup: 630,
  wide: 702,
  /** Smallest width and height of the touch area of a button. */
  touch: 88,
} as const;
