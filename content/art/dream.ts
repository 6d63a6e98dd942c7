// Pictures of the dream path event: clouds, the castle at the end, and the parts of the horse.
import type { AtlasPlan } from './AtlasPlan';
import { ground, hill, puff } from './passes';
import { drawing, group, oval, type Picture, path, rect, sticker } from './pictures';

const COAT = '#E3D3FB';
const ROUND_LINES = 'stroke-linecap="round" stroke-linejoin="round"';

// ---- the horse. The origin of the tail and of a leg is its joint

const TAIL = 'M0 0C20 -14 44 -2 42 24C40 44 50 52 58 54C38 66 18 54 18 34C18 18 8 14 0 8z';
export const horseParts = {
  tail: drawing(
    'dream-tail',
    [-8, -16, 72, 82],
    '<linearGradient id="plume" x2="1" y2="1"><stop offset="0" stop-color="#6FB4FF"/><stop offset=".5" stop-color="#B68BE8"/><stop offset="1" stop-color="#FF9ED8"/></linearGradient>' +
      `<path d="${TAIL}" fill="url(#plume)" filter="url(#c1)"/>`,
  ),
  leg: drawing(
    'dream-leg',
    [-14, -12, 28, 62],
    rect(-9, -10, 18, 48, 9, COAT, 'c1') + rect(-10, 32, 20, 13, 6, 'plum', 'c1'),
  ),
  far: drawing(
    'dream-leg-far',
    [-14, -12, 28, 62],
    rect(-9, -10, 18, 48, 9, '#C4AEE8', 'c1') + rect(-10, 32, 20, 13, 6, '#6A45A8', 'c1'),
  ),
  body: drawing(
    'dream-body',
    [-62, -44, 124, 84],
    `${oval(-26, -8, 30, 30, COAT, '')}${path('M-54 0C-54 -32 -30 -36 0 -32C34 -34 56 -26 56 2C56 28 34 34 0 34C-34 34 -54 26 -54 0z', COAT)}` +
      path('M-12 -34Q10 -28 32 -34L36 -2Q12 10 -14 -2z', 'coral', 'c1') +
      `<path d="M-13 -4Q12 8 35 -4" fill="none" stroke="#FFE07A" stroke-width="5" ${ROUND_LINES}/>` +
      sticker('2b50', 11, -14, 24),
  ),
} as const;

// ---- along the path

/** The base under a large gift. */
const pedestal = drawing(
  'dream-pedestal',
  [-92, -30, 184, 86],
  `<ellipse cy="34" rx="84" ry="18" fill="#4A2A3C" fill-opacity=".16"/>${path('M-82 0Q-82 36 0 40Q82 36 82 0V14Q82 50 0 52Q-82 50 -82 14z', '#D97B18', '')}${oval(0, 2, 82, 28, 'gold', 'c2')}<ellipse cy="0" rx="62" ry="18" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="4" stroke-dasharray="2 13" ${ROUND_LINES}/>`,
);
/** Light behind a gift that the player has reached. */
const light = drawing(
  'dream-light',
  [-100, -100, 200, 200],
  `<radialGradient id="shine"><stop offset="0" stop-color="#FFF9D8"/><stop offset=".5" stop-color="#FFE79A" stop-opacity=".75"/><stop offset="1" stop-color="#FFE79A" stop-opacity="0"/></radialGradient><circle r="100" fill="url(#shine)"/>${Array.from(
    { length: 8 },
    (_, i) => `<path d="M0 -52L7 -92H-7z" fill="#fff" fill-opacity=".8" transform="rotate(${i * 45})"/>`,
  ).join('')}`,
  { whole: true },
);
const cloud: Picture = drawing(
  'dream-step',
  [-66, -30, 132, 66],
  `<g fill="#C9B4F2" transform="translate(0 8)"><ellipse cx="0" cy="4" rx="60" ry="20"/></g><g fill="#fff"><ellipse cy="4" rx="60" ry="19"/><circle cx="-26" cy="-4" r="18"/><circle cx="6" cy="-8" r="20"/><circle cx="34" cy="-1" r="15"/></g>`,
);
const dot = drawing(
  'dream-dot',
  [-14, -12, 28, 26],
  '<ellipse cy="4" rx="11" ry="8" fill="#B59BEA"/><ellipse rx="11" ry="8" fill="#fff"/>',
);
const castle = drawing(
  'dream-castle',
  [-230, -250, 460, 320],
  `${['#FF9ED8', '#FFD36E', '#8FE3C8', '#7CC9FF'].map((tone, i) => `<circle cy="30" r="${214 - i * 20}" fill="none" stroke="${tone}" stroke-opacity=".85" stroke-width="21"/>`).join('')}<rect x="-240" y="40" width="480" height="230" fill="#fff" fill-opacity="0"/>${sticker('1f3f0', 0, -40, 220)}${group('translate(-120 36) scale(1.1)', '<g fill="#fff"><ellipse cx="-6" cy="14" rx="96" ry="30"/><circle cx="-44" cy="-6" r="34"/><circle cx="8" cy="-14" r="40"/></g>')}${group('translate(120 36) scale(1.1)', '<g fill="#fff"><ellipse cx="6" cy="14" rx="96" ry="30"/><circle cx="44" cy="-6" r="34"/><circle cx="-8" cy="-14" r="40"/></g>')}`,
  { whole: true },
);

export const dreamAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-dream/main/textures/dream': {
    frames: { pedestal, light, cloud, dot, castle, puff, hill, ground: ground('dream', ['#A08BEA', '#FFD6E6']) },
  },
};
