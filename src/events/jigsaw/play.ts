import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import { UNIVERSAL_PIECE } from './JigsawController';

/** Bot: places all pieces that fit. Uses universal pieces only if they finish the picture. */
export const play: EventPlay = () => {
  const jigsaw = Entry.getController('JigsawController');
  if (!jigsaw) throw new Error('JigsawController is missing: its feature is not loaded.');
  // Some bots play without a server. They use the odds of group 1.
  if (!jigsaw.isReady) jigsaw.setOddsGroup(1);
  const pass = Entry.getController('JigsawPassCardViewController');
  for (;;) {
    const open = jigsaw.pieces.map(({ point }) => point).filter((point) => !jigsaw.placedPieces.includes(point));
    const own = open.find((point) => jigsaw.countOf(point) > 0);
    const isLast = own === undefined && open.length <= jigsaw.countOf(UNIVERSAL_PIECE);
    const placed = isLast ? open.map((point) => jigsaw.place(point, UNIVERSAL_PIECE)).length : own && jigsaw.place(own);
    if (!placed) return { placed: jigsaw.placedPieces.length, boxes: pass?.passCardValue ?? 0 };
  }
};
