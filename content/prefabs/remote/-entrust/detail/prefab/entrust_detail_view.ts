// The window of a commission. It shows the item that a friend needs and the rewards for it, or asks whether the player
// wants to start.
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button } from '../../../../kit/buttons';
import { shelf } from '../../../../kit/errands';
import { cell } from '../../../../kit/panels';
import { icon } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 640;

export default dialog(
  'entrust_detail_view',
  {
    title: '委托',
    height: HEIGHT,
    assets: { prefabs: [asset('prefab', 'remote/-entrust/detail/prefab/entrust_reward_item')] },
  },
  [
    text('name', '', { ...type.heading, at: [0, 216], width: 500 }, [part(i18nLabel)]),
    node(
      'detail',
      {},
      [],
      [
        cell('wanted', { size: [140, 140], at: [-190, 96] }, [node('item', { size: [104, 104] }, [part(Sprite)])]),
        text('content_text', '', { ...type.body, align: 'left', wraps: true, width: 340, at: [-94, 150] }, [
          part(i18nLabel),
        ]),
        text('tips', '做好以后，会收到', { ...type.hint, at: [0, -22] }),
        shelf('reward_container', 16, { at: [0, -140], size: [540, 150] }),
      ],
    ),
    node(
      'help',
      { active: false },
      [],
      [
        icon('letter', 150, { at: [0, 100] }, 'mail'),
        text('help_text', '', { ...type.body, wraps: true, width: 500, at: [0, -10] }, [part(i18nLabel)]),
        button('accept_btn', '我来帮忙', { size: 'L', width: 360, at: [0, -196] }),
      ],
    ),
  ],
);
