import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { hollow } from '../../../../../kit/panels';
import { party } from '../../../../../kit/party';
import { picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { starArt as art, crowd, stars } from '../../../../../kit/stars';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 720;
const at = within(630, HEIGHT);

export default dialog(
  'fans_war_over_view',
  {
    title: '这一场结束啦',
    height: HEIGHT,
    closes: false,
    options: { destroyWhenClose: true, hideWhenClickMask: false },
    behind: party(630, HEIGHT),
    button: { name: 'go_btn', label: '下一场' },
  },
  [
    hollow('stage', { at: at(315, 240), size: [534, 290] }, [
      art.picture('light', 'vista', { size: [518, 274] }),
      picture('glow', 'glow', { size: [420, 420], at: [0, 10] }, { tint: color.gold3, additive: true }),
      stars('star', { at: [0, -112], scale: 1.1 }),
      node('crown', { at: [0, 118], scale: 0.66 }, [art.sprite('crown')]),
      crowd([-204, -146, 146, 204], { at: [0, -74] }, { hasRivals: false }),
    ]),
    text('label', '掌声响了整整一晚！赢得 860 位粉丝，再送 100 位', {
      ...type.body,
      size: 28,
      at: at(315, 424),
      width: 500,
      wraps: true,
    }),
  ],
);
