import { color } from '#framework/constants/style';
import { townArt as art } from '../../../../kit/candyTown';
import { hollow } from '../../../../kit/panels';
import { picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 620;
const at = within(630, HEIGHT);

export default dialog(
  'candy_container_full_view',
  { title: '糖罐满啦', height: HEIGHT, button: { name: 'go_btn', label: '开车去' } },
  [
    hollow('stage', { at: at(315, 196), size: [534, 230] }, [
      picture('light', 'glow', { size: [420, 260] }, { tint: color.gold3, additive: true }),
      art.picture('jar', 'jar', { at: [0, 4], scale: 1.5 }),
    ]),
    text('words', '再攒就装不下了，\n开着小车去换礼物吧！', {
      ...type.body,
      size: 28,
      at: at(315, 340),
      width: 520,
      wraps: true,
    }),
  ],
);
