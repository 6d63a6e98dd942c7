// Pictures of the event in which the player furnishes a pavilion: raffle tickets and the pavilion.
import type { AtlasPlan } from './AtlasPlan';
import { drawing, group, oval, type Picture, path, rect, sticker } from './pictures';

const ticket = (() => {
  const edge =
    'M-42 -24Q-42 -30 -36 -30H36Q42 -30 42 -24V-8A8 8 0 0 0 42 8V24Q42 30 36 30H-36Q-42 30 -42 24V8A8 8 0 0 0 -42 -8z';
  return (
    path(edge, '#D64A4A', '', 'transform="translate(0 4)"') +
    path(edge, 'pink', 'c1', 'stroke="#FFF1F4" stroke-width="4"') +
    '<path d="M18 -22V22" stroke="#FFF1F4" stroke-width="4" stroke-dasharray="7 6" stroke-linecap="round"/>' +
    sticker('2764-fe0f', -12, 0, 42)
  );
})();

/** A raffle ticket, as large as an item. */
export const loveTicket: Picture = drawing('love-ticket', [-48, -48, 96, 96], group('rotate(-10)', ticket));

export const pavilion: Picture = drawing(
  'love-pavilion',
  [-150, -170, 300, 210],
  oval(0, 18, 140, 20, '#7FC46A', 'c1') +
    rect(-104, -8, 208, 26, 12, 'milk') +
    [-92, -34, 22, 80].map((x) => rect(x, -104, 13, 100, 6, 'wood', 'c1')).join('') +
    rect(-92, -44, 186, 12, 6, 'wood', 'c1') +
    path('M-126 -92L-30 -154H30L126 -92Q132 -82 120 -80H-120Q-132 -82 -126 -92z', 'coral', 'c3') +
    sticker('1f339', -110, 0, 54) +
    sticker('1f337', 112, 2, 52) +
    sticker('1f496', 0, -58, 62),
);

export const loverAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-lover/common/texture': { frames: { pavilion, ticket: loveTicket } },
};
