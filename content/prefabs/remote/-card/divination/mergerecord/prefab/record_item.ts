// An earlier wish: its time, the three spare cards, and the card that the player got.
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { artOf } from '../../../../../kit/art';
import { type CardLook, wholeCard } from '../../../../../kit/cards';
import { lookUp } from '../../../../../kit/cells';
import { tag } from '../../../../../kit/marks';
import { card } from '../../../../../kit/panels';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const ATLAS = 'remote/-card/divination/main/card_common';
const art = artOf(ATLAS);
const SIZE = [618, 192] as const;
const TYPES = ['card_common_0', 'card_common_1', 'card_common_2'] as const;

export interface RecordLook {
  readonly time?: string;
  readonly given?: readonly (readonly [level: number, index: string, name: string])[];
  readonly got?: CardLook;
  readonly granted?: boolean;
}
const nothing = [
  [1, '1-1', '卡片'],
  [1, '1-2', '卡片'],
  [1, '1-3', '卡片'],
] as const;

export const recordParts = (look: RecordLook = {}): readonly NodeDraft[] => {
  const { time = '2026-1-1 9:05:00', given = nothing, got, granted = false } = look;
  return [
    card('ground', { size: SIZE }),
    text('timeLabel', time, { ...type.least, color: color.ink5, align: 'left', at: [-284, 68] }),
    ...given.flatMap(([level, index, name], i) => {
      const x = -228 + i * 122;
      const kind = TYPES[level > 4 ? 2 : level > 2 ? 1 : 0] ?? 'card_common_0';
      return [
        node(`matBack${i + 1}`, { at: [x, 4], size: [64, 93] }, [part(Sprite, { spriteFrame: art.frame(kind) })]),
        text(`matIndex${i + 1}`, index, { ...type.number, size: fontSize.least, on: 'amount', at: [x, -34] }),
        text(`matName${i + 1}`, name, { ...type.name, size: fontSize.least, at: [x, -64], width: 118 }),
      ];
    }),
    picture('arrow', 'sign-next', { at: [112, -2], size: [56, 56] }, { tint: color.milk4 }),
    node('targetRoot', { at: [212, 2] }, [], got ? [wholeCard('got', got, { scale: 0.52 })] : []),
    tag('successNode', '如愿', { width: 88, color: 'mint', at: [258, 66], scale: 0.9, active: granted }),
  ];
};

const parts = recordParts();
export default node(
  'record_item',
  { size: SIZE },
  [
    lookUp(parts),
    part(AssetHolder, {
      atlas: [asset('spriteAtlas', ATLAS)],
      sprites: TYPES.map((name) => art.frame(name)),
    }),
  ],
  parts,
);
