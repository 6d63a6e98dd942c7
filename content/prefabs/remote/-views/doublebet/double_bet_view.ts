// Explains double energy, and switches it.

import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/FrameworkDefine';
import { color } from '#framework/style';
import { onOff } from '../../../kit/choices';
import { card, hollow } from '../../../kit/panels';
import { icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { ITEMS, sheetPicture, stage } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { dialog, viewParts } from '../../../kit/view';

const HEIGHT = 790;
const at = within(630, HEIGHT);
const BET = 'remote/-views/doublebet/textures/doublebet';

/** So much energy, and what comes out of the basket for it. */
const trade = (name: string, y: number, bolts: 'res_1' | 'energies', cost: string, shown: Draft): Draft =>
  card(name, { at: at(315, y), size: [474, 128] }, [
    icon('energy', 92, { at: [-150, 6] }, bolts),
    text('cost', cost, { ...type.amount, size: 30, at: [-110, -32] }),
    picture('leads_to', 'sign-next', { at: [-24, 4], size: [44, 44] }, { tint: color.milk4 }),
    shown,
  ]);
const thing = (shown: 'bread/item_bread_1f36a' | 'bread/item_bread_1f968'): Draft =>
  sheetPicture('thing', ITEMS, shown, { at: [112, 6], size: [108, 108] });

export default {
  double_bet_view: dialog('double_bet_view', { title: '双倍体力', height: HEIGHT, options: { showMask: true } }, [
    stage('stage', 'stage_gold', { size: [534, 380], at: at(315, 290) }),
    trade('once', 204, 'res_1', '×1', thing('bread/item_bread_1f36a')),
    trade('twice', 358, 'energies', '×2', thing('bread/item_bread_1f968')),
    text('explains', '一次用两点，东西直接高一级', { ...type.heading, size: 30, at: at(315, 524), width: 534 }),
    hollow('choice', { at: at(315, 652), size: [534, 116] }, [
      text('choice_label', '打开双倍', { ...type.name, size: 32, align: 'left', at: [-222, 2] }),
      onOff('switch', { at: [182, 2], scale: 1.16 }),
    ]),
  ]),
  /** A picture that flashes when it is switched. */
  double_bet_tips_view: (() => {
    const tips = sheetPicture('tips', BET, 'double_bet_on');
    const made = node('tips', tips.data, [...tips.parts, part(Opacity)]);
    return node(
      'double_bet_tips_view',
      { size: [220, 220] },
      viewParts([made], {
        options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Top },
        assets: {
          sprites: (['double_bet_on', 'double_bet_off'] as const).map((each) =>
            asset('spriteFrame', atlasFrame(BET, each)),
          ),
        },
      }),
      [made],
    );
  })(),
};
