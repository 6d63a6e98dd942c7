// Small signs, such as icons for buttons and rows. Most are white, so that the sprite that shows them can set their
// colour.
import { drawing, type Picture } from './pictures';

const line = (name: string, d: string, width = 9, side = 48): Picture =>
  drawing(
    `sign-${name}`,
    [-side / 2, -side / 2, side, side],
    `<path d="${d}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`,
    { whole: true },
  );

export const signs = {
  'sign-close': line('close', 'M-11.500 -11.500L11.500 11.500M11.500 -11.500L-11.500 11.500'),
  'sign-back': line('back', 'M6 -14L-7 0L6 14'),
  'sign-next': line('next', 'M-5 -10L5 0L-5 10', 6),
  'sign-plus': line('plus', 'M0 -13V13M-13 0H13'),
  'sign-minus': line('minus', 'M-13 0H13'),
  'sign-check': line('check', 'M-13 1L-4 10L13 -10'),
  'sign-wait': line('wait', 'M0 -15V4M0 15.500V15.500', 9),
  'sign-menu': line('menu', 'M-13 -11H13M-13 0H13M-13 11H13', 7),
  'sign-play': line('play', 'M-8 -13L13 0L-8 13z', 8),
  'sign-share': line('share', 'M0 8V-16M-8 -9L0 -17L8 -9M-15 2V15H15V2', 7),
  'sign-copy': line(
    'copy',
    'M-3 -8H8Q11 -8 11 -5V8Q11 11 8 11H-3Q-6 11 -6 8V-5Q-6 -8 -3 -8zM-11 4V-10Q-11 -13 -8 -13H5',
    4,
  ),
} as const;

/** An arrow to what comes next, such as the next item of an item line or the next offer. */
export const onward = drawing(
  'onward',
  [-16, -20, 32, 40],
  '<linearGradient id="o" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFC94D"/><stop offset="1" stop-color="#FFAE2E"/></linearGradient><path d="M-9 -12L9 0L-9 12z" fill="url(#o)" stroke="url(#o)" stroke-width="8" stroke-linejoin="round"/>',
);

/** The ring around the player's level. It fills with experience. */
export const levelRing = drawing(
  'level-ring',
  [-42, -42, 84, 84],
  '<circle r="33" fill="none" stroke="#57C13C" stroke-width="9"/>',
  { whole: true },
);

/** One stitch of the seam on a ribbon. It is repeated sideways. */
export const stitch = drawing(
  'stitch',
  [0, -3, 18, 6],
  '<path d="M4 0H14" stroke="#fff" stroke-opacity=".55" stroke-width="3" stroke-linecap="round"/>',
  { whole: true },
);

/** A piece of confetti. */
export const paper = drawing(
  'paper',
  [-13, -8, 26, 16],
  '<rect x="-12" y="-7" width="24" height="14" rx="4" fill="#fff"/>',
);
