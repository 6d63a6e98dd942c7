// A puzzle of a room: the player sees a problem and chooses one of two answers.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { SafeArea } from '#engine/components/SafeArea';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { closeButton, pay, press, roundButton } from '../../kit/buttons';
import { card, panel, ribbon } from '../../kit/panels';
import { icon, inline, picture, sprite } from '../../kit/picture';
import { type Spot, within } from '../../kit/place';
import { magnifier } from '../../kit/stage';
import { text, type } from '../../kit/text';
import { screen } from '../../kit/view';

const PANEL_SIZE = [702, 440] as const;
const at = within(...PANEL_SIZE);
const FULL_SCREEN_SIZE = [2400, 3200] as const;
const COLUMN_X = [196, 506] as const;

const helper = (name: string, place: Spot, shown?: string): NodeDraft => {
  const made = card(name, { at: place, size: [270, 232] }, [
    picture('light', 'medal-mint', { size: [196, 196], at: [0, 4] }),
    node('icon', { size: [148, 148], at: [0, 8] }, [
      part(Sprite, shown ? { spriteFrame: asset('spriteFrame', shown) } : {}),
    ]),
    node(
      'wrong',
      { at: [92, 72], active: false, size: [76, 86] },
      [sprite('round-red', { size: [76, 86] })],
      [icon('sign', 50, { at: [0, 5] }, 'sign-close')],
    ),
    picture('right', 'check', { at: [92, 72], scale: 1.5, active: false }),
  ]);
  return node(name, made.data, [...made.parts, pay()], made.children);
};
const price = (i: number): NodeDraft =>
  inline(`price_${i + 1}`, 4, { at: [(COLUMN_X[i] ?? 0) - PANEL_SIZE[0] / 2, 0] }, [
    icon('star', 44, {}, 'res_0'),
    text(`item_${i + 1}_price_label`, '10', { ...type.number }),
  ]);

/** `shown` is example data: the pictures of the two answers. */
export function puzzleView(...shown: readonly string[]): NodeDraft {
  const choices = node(
    'choice_content',
    { size: PANEL_SIZE },
    [part(Widget, { horizontalCenter: 0, bottom: 36 })],
    [
      panel('panel', { size: PANEL_SIZE }),
      ribbon('title', '选一样来帮忙', { at: [0, PANEL_SIZE[1] / 2 + 5] }),
      helper('choice_item_1', at(COLUMN_X[0], 206), shown[0]),
      helper('choice_item_2', at(COLUMN_X[1], 206), shown[1]),
      node('content_layout_bottom', { at: at(351, 364), size: [606, 56] }, [], [price(0), price(1)]),
      closeButton({ at: [PANEL_SIZE[0] / 2 - 26, PANEL_SIZE[1] / 2 - 23] }, 'content_close_button'),
    ],
  );
  const warning = node(
    'puzzle_happen_tip',
    { size: [124, 141], active: false },
    [sprite('round-gold', { size: [124, 141] }), part(Opacity, { together: true })],
    [text('sign', '!', { ...type.number, size: 84, on: 'gold', at: [0, 8] })],
  );
  const back = roundButton('back_button', 'sign-back', { active: false });
  return screen(
    'room_puzzle_view',
    { options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Content } },
    [
      node('mask_button', { size: FULL_SCREEN_SIZE }, [press()]),
      warning,
      magnifier('puzzle_touch_tip_button', undefined, { active: false }),
      choices,
      node(
        'safe_area',
        { size: [750, 1334] },
        [part(SafeArea)],
        [node(back.data.name, back.data, [...back.parts, part(Widget, { left: 20, top: 110 })], back.children)],
      ),
      node('top_mask', { size: FULL_SCREEN_SIZE, active: false }, [part(BlockInput)]),
    ],
  );
}

export default puzzleView();
