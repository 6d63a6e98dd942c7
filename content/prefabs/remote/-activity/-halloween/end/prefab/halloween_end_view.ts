import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { hollow } from '../../../../../kit/panels';
import { inline } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const art = artOf('remote/-activity/-halloween/activity/textures/halloween_activity');
const HEIGHT = 760;
const at = within(630, HEIGHT);

/** A line of the result. The lines appear one after another. */
const line = (i: number, y: number, children: readonly NodeDraft[]): NodeDraft =>
  node(`match_end_${i}`, { at: at(315, y) }, [part(Opacity, { together: true })], children);
const told = { ...type.body, size: 28 } as const;
const number = { ...type.number, size: 60, color: color.gold9 } as const;

export default dialog(
  'halloween_end_view',
  {
    title: '派对散场啦',
    height: HEIGHT,
    button: { name: 'over_btn', label: '下次再来' },
    options: { destroyWhenClose: true },
  },
  [
    hollow('stage', { at: at(315, 200), size: [534, 230] }, [
      art.picture('lights', 'lights_low', { at: [0, 78], scale: 0.72 }),
      art.picture('pot', 'pot', { at: [0, -12], scale: 0.9 }),
      art.picture('left', 'portrait_1', { at: [-180, -40] }),
      art.picture('right', 'portrait_3', { at: [180, -40] }),
    ]),
    node(
      'told',
      {},
      [],
      [
        line(0, 350, [text('words', '这次派对，你一共帮忙敲开了', told)]),
        line(1, 410, [inline('counted', 12, {}, [text('pinata_number', '6', number), text('unit', '个罐子', told)])]),
        line(2, 476, [text('words', '敲罐子的功夫，练到', told)]),
        line(3, 532, [inline('beaten', 12, {}, [text('beat_number', '18%', number), text('unit', '啦', told)])]),
      ],
    ),
    node(
      'missed',
      { active: false },
      [],
      [
        text('words_0', '这次没赶上敲罐子', { ...type.name, at: at(315, 410) }),
        text('words_1', '下次派对，我们给你留个好位置', { ...told, at: at(315, 466) }),
      ],
    ),
  ],
);
