// The window with the rewards that the player gets at the start of a commission.
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { button } from '../../../kit/buttons';
import { friend, shelf, words } from '../../../kit/errands';
import { hollow } from '../../../kit/panels';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const SIZE = [630, 552] as const;

/** A reward. Code sets its picture and its amount. */
const gift = (): NodeDraft =>
  node(
    'picture',
    { size: [120, 120], active: false },
    [part(Sprite, { sizeMode: SpriteSize.Custom })],
    [text('amount', '×30', { ...type.amount, at: [22, -42] })],
  );

export default dialog(
  'entrust_gift_view',
  {
    title: '先收下这个',
    height: SIZE[1],
    closes: false,
    options: { hideWhenClickMask: false },
    behind: [friend({ at: [0, 316], scale: 1.5 })],
  },
  [
    node(
      'bg',
      { size: SIZE },
      [],
      [
        words(500, { at: [0, 134] }),
        hollow('ground', { size: [520, 170], at: [0, 0] }),
        shelf('item_container', 10, { at: [0, 0], size: [500, 130] }, [gift(), gift(), gift()]),
      ],
    ),
    button('big_btn', '谢谢', { size: 'L', width: 360, at: [0, -168] }),
  ],
);
