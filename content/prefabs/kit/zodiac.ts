// Parts for the pages of the zodiac event.

import { Opacity } from '#engine/components/Opacity';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from './art';
import { press, touch } from './buttons';
import { lookUp } from './cells';
import { picture } from './picture';
import { scenery } from './scenery';
import { text, type } from './text';

export const signArt = artOf('remote/-activity/-yearseve/common_zodiac-3/texture');
export const whipArt = artOf('remote/-activity/-yearseve/bangerwhip/texture');

/** Clouds and roof edges in the corners of the zodiac event's pages. */
export const yard = (): readonly NodeDraft[] =>
  scenery({
    art: whipArt,
    floor: 0x8e2638,
    ceiling: [
      [0x5c1a34, 51],
      [0x7c2440, 35],
    ],
  });

/** A picture that code can replace by others of its atlas. */
export const replacedPicture = <Name extends Parameters<typeof whipArt.frame>[0] | Parameters<typeof signArt.frame>[0]>(
  name: string,
  shown: Name,
  place: NodeProps = {},
): NodeDraft => {
  const isSign = shown === 'unknown' || /^z\d/.test(shown);
  const [frame, atlas] = isSign
    ? [signArt.frame(shown as 'unknown'), signArt.atlas]
    : [whipArt.frame(shown as 'banger'), whipArt.atlas];
  return node(name, place, [part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: frame, atlas })]);
};

const SIGN_SIDE = 126;

/**
 * A sign of the zodiac on a coin. "select" is the light of a selected sign, and "value" is the number that the player
 * has.
 */
export function signCell(name: string, place: NodeProps = {}): NodeDraft {
  const children = [
    picture('select', 'glow', { size: [190, 190], active: false }),
    node('icon', { ...touch, size: [SIGN_SIDE, SIGN_SIDE] }, [
      part(Sprite, { spriteFrame: signArt.frame('unknown'), atlas: signArt.atlas }),
      part(Opacity),
      press(),
    ]),
    text('value', '', { ...type.amount, size: 34, at: [44, -42] }),
  ];
  return node(name, { size: [SIGN_SIDE, SIGN_SIDE], ...place }, [lookUp(children), part(Opacity)], children);
}
