// The window of the piggy bank: its diamonds, the number that is needed to buy them, and the price. The prefab shows a
// bank with enough diamonds.
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { progressBar } from '../../../../kit/bars';
import { button, press, priceButton } from '../../../../kit/buttons';
import { chip, speech } from '../../../../kit/marks';
import { inline, picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { sheetPicture, stage } from '../../../../kit/store';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const BANK = 'remote/-bank/bankview/textures/bank';
const RAYS = 'gameassets/common-5/rays/spriteFrame';
const HEIGHT = 922;
const at = within(630, HEIGHT);
const BAR_WIDTH = 486;

const figure = (
  name: string,
  shown: string,
  idle: string,
  place: { at: readonly [number, number]; scale?: number },
): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', `remote/-bank/bankview/spine/${shown}`), defaultAnimation: idle }),
  ]);

/** Marks a number of diamonds on the progress bar. */
const mark = (name: string, shown: 'mark_buy' | 'mark_full', value: string, x: number): NodeDraft =>
  node(
    name,
    { at: [x, 6] },
    [],
    [
      node(
        `${name}_sign`,
        { at: [0, shown === 'mark_buy' ? 24 : 2] },
        [part(JumpAnimation, { isPlaying: false })],
        [sheetPicture('mark', BANK, shown)],
      ),
      text(`${name}_value`, value, { ...type.number, size: 24, color: color.ink7, at: [0, -48] }),
    ],
  );

/**
 * Code places "value_tag" this far to the left of the bar's filled end. The label inside is moved back by the same
 * distance, so that it is above this end.
 */
const LABEL_OFFSET = 75;

export default dialog(
  'bank_view',
  {
    title: '存钱罐',
    height: HEIGHT,
    options: { showMask: true, showSnapshot: true, hideWhenClickMask: false },
    // The button behind the window. A tap on it closes the window.
    behind: [node('back_btn', { size: [1500, 2400] }, [press()])],
  },
  [
    stage('stage', 'stage_plum', { size: [534, 386], at: at(315, 286) }),
    figure('light', 'light', 'Normal_Idle', { at: at(315, 288), scale: 0.31 }),
    node(
      'pig_btn',
      { at: at(315, 286), size: [420, 330] },
      [press()],
      [figure('pig', 'pig', 'Normal2_Idle', { at: [0, -146], scale: 1.24 })],
    ),
    chip('clock', '3天 04时', { width: 186, icon: 'clock', labelName: 'time_label', at: at(468, 126) }),
    speech('tap_prompt', '敲三下就开', { width: 220, tail: 0, at: at(315, 128), active: false }),
    node('finger', { at: at(366, 330), active: false }, [
      part(Skeleton, { data: asset('spine', 'gameassets/-views/tutorial/spine/finger'), defaultAnimation: 'click' }),
    ]),
    inline('prompt', 10, { at: at(315, 514) }, [sheetPicture('prompt_img', BANK, 'progress_prompt_1')]),
    node(
      'progress',
      { at: at(315, 618), size: [BAR_WIDTH, 40] },
      [],
      [
        progressBar('bar', { width: BAR_WIDTH, height: 40, progress: 0.72 }),
        mark('buy_mark', 'mark_buy', '80', 0),
        node('glow', { at: [BAR_WIDTH / 2 - 4, 8], size: [150, 150], active: false }, [
          part(Sprite, { spriteFrame: asset('spriteFrame', RAYS), sizeMode: SpriteSize.Custom, color: color.gold3 }),
        ]),
        mark('full_mark', 'mark_full', '160', BAR_WIDTH / 2 - 4),
        node(
          'value_tag',
          { at: [BAR_WIDTH * 0.22 - LABEL_OFFSET, 46] },
          [],
          [chip('value_ground', '115', { width: 92, height: 40, labelName: 'value_label', at: [LABEL_OFFSET, 0] })],
        ),
      ],
    ),
    inline('worth', 8, { at: at(315, 716) }, [
      text('take_label', '现在打开，得到', { ...type.body }),
      text('save_label', '攒够', { ...type.body, active: false }),
      picture('gem', 'res_2', { size: [46, 46] }),
      text('diamond_label', '115钻!', { ...type.name, size: 30 }),
      text('open_label', '就能花 ￥6 打开', { ...type.body, active: false }),
    ]),
    priceButton('buy_btn', '￥6', { size: 'L', width: 360, labelName: 'price', at: at(315, 806) }),
    button('collect_btn', '去接单', { size: 'L', width: 360, color: 'blue', at: at(315, 806), active: false }),
  ],
);
