import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { press, touch } from './buttons';
import { lookUp } from './cells';
import { card } from './panels';
import { icon, inline, picture, sprite } from './picture';
import { text, type } from './text';
import { viewParts } from './view';

const pig = (name: string, scale: number, place: NodeProps): NodeDraft =>
  node(name, { ...place, scale }, [
    part(Skeleton, {
      data: asset('spine', 'remote/-activity/entrybuttons-j/spine/PiggyBankIcon'),
      defaultAnimation: 'Idle2',
    }),
  ]);

const CARD_SIZE = [170, 96] as const;
/** The cell of the piggy bank in the order bar. It is as high as an order cell. */
export function bankTask(name: string, place: NodeProps = {}): NodeDraft {
  const length = 84;
  const bar = picture('bar', 'bar-fill', { anchor: [0, 0.5], at: [-length / 2, 0], size: [length * 0.72, 22] });
  const children = [
    pig('pig', 0.92, { at: [0, 92] }),
    card('card', { size: CARD_SIZE }),
    inline('saved', 4, { at: [0, 22] }, [
      icon('gem', 32, {}, 'res_2'),
      text('value_label', '115/160', { ...type.number, size: 22 }),
    ]),
    node(
      'progress',
      { at: [-26, -14], size: [length + 8, 30] },
      [
        sprite('bar-track', { size: [length + 8, 30] }),
        part(ProgressBar, { barSprite: componentOf(bar, Sprite), totalLength: length, progress: 0.72 }),
      ],
      [bar],
    ),
    text('price', '￥6', { ...type.number, size: 24, color: color.gold9, at: [50, -14] }),
  ];
  return node(name, { ...touch, ...place, size: CARD_SIZE }, [press(), lookUp(children)], children);
}

const STRIP_SIZE = [330, 104] as const;
/** A strip at the left edge of the screen, with the number of diamonds in the piggy bank. */
export function bankWindow(name: string): NodeDraft {
  const children = [
    node(
      'bg',
      { ...touch, size: STRIP_SIZE, at: [STRIP_SIZE[0] / 2 - 40, 0] },
      [sprite('card', { size: STRIP_SIZE }), press()],
      [
        inline('saved', 8, { at: [74, 4] }, [
          icon('gem', 50, {}, 'res_2'),
          text('value_label', '115', { ...type.number, size: 38 }),
        ]),
      ],
    ),
    pig('pig', 1, { at: [74, 14] }),
  ];
  return node(
    name,
    { size: STRIP_SIZE, anchor: [0, 0.5] },
    [...viewParts(children, { options: { showMask: false, hideWhenClickMask: false } }), part(Widget, { left: 0 })],
    children,
  );
}
