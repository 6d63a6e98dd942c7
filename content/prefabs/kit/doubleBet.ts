// The window that explains double energy. It contains the switch for double energy.

import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { onOff } from './choices';
import { card, hollow } from './panels';
import { type Frame, icon, picture } from './picture';
import { within } from './place';
import { sheetPicture, stage } from './store';
import { text, type } from './text';
import { dialog, viewParts } from './view';

const HEIGHT = 790;
const at = within(630, HEIGHT);
const ATLAS = 'remote/-views/doublebet/textures/doublebet';

/** An amount of energy, an arrow, and the item that a producer drops for it. */
const energyCard = (name: string, y: number, bolts: Frame, cost: string, shown: NodeDraft): NodeDraft =>
  card(name, { at: at(315, y), size: [474, 128] }, [
    icon('energy', 92, { at: [-150, 6] }, bolts),
    text('cost', cost, { ...type.amount, size: 30, at: [-110, -32] }),
    picture('leads_to', 'sign-next', { at: [-24, 4], size: [44, 44] }, { tint: color.milk4 }),
    shown,
  ]);

interface DoubleBet {
  readonly title: string;
  readonly once: Frame;
  readonly twice: Frame;
  /** Items that a producer drops for the normal and for the double energy. */
  readonly items: readonly [NodeDraft, NodeDraft];
}

export const doubleBetWindow = (name: string, { title, once, twice, items }: DoubleBet): NodeDraft =>
  dialog(name, { title, height: HEIGHT, options: { showMask: true } }, [
    stage('stage', 'stage_gold', { size: [534, 380], at: at(315, 290) }),
    energyCard('once', 204, once, '×1', items[0]),
    energyCard('twice', 358, twice, '×2', items[1]),
    text('explains', '一次用两点，东西直接高一级', { ...type.heading, size: 30, at: at(315, 524), width: 534 }),
    hollow('choice', { at: at(315, 652), size: [534, 116] }, [
      text('choice_label', '打开双倍', { ...type.name, size: 32, align: 'left', at: [-222, 2] }),
      onOff('switch', { at: [182, 2], scale: 1.16 }),
    ]),
  ]);

/** The picture that appears for a moment when double energy is switched on or off. */
export function doubleBetTips(name: string): NodeDraft {
  const tips = sheetPicture('tips', ATLAS, 'double_bet_on');
  const made = node('tips', tips.data, [...tips.parts, part(Opacity)]);
  return node(
    name,
    { size: [220, 220] },
    viewParts([made], {
      options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Top },
      assets: {
        sprites: (['double_bet_on', 'double_bet_off'] as const).map((each) =>
          asset('spriteFrame', atlasFrame(ATLAS, each)),
        ),
      },
    }),
    [made],
  );
}
